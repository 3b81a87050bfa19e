#pragma once

#include "core/EventDispatcher.h"
#include "ui/Dialog.h"
#include "ui/WidgetPointer.h"
#include "ui/widgets/EditWidget.h"
#include "ui/widgets/JButton.h"

class JMessageBox;

// Asks who is playing, on the event "e_users" and whenever the screen appears to somebody without a name. It shows
// nothing itself: players are chosen, added and deleted in message boxes.
class ProfileController : public Widget,
                          public EventListener,
                          public DialogDelegate,
                          public JButtonDelegate,
                          public EditListener
{
public:
    using Widget::Widget;

    void willAppear() override;
    void update(double elapsedMs) override;
    bool onEvent(const Event& event) override;

private:
    enum Tag
    {
        UserBoard = 1,
        NewName = 2,
        ConfirmDelete = 3,
        NameExists = 4
    };

    void dialogShown(Dialog* dialog, DialogTag tag) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;
    void buttonClicked(JButton* button) override;
    bool isCharAllowed(int character) override;
    int maxLength() override { return 12; }
    void onTextChanged(EditWidget* edit) override;
    void onEnter(EditWidget* edit) override;

    void askWhoPlays();
    void showUserBoard();
    void fillUserBoard();
    void fillSlot(JButton& slot, const std::string& player);
    void askForName();
    void prepareNameBox();
    void addPlayer(const std::string& name);
    void deletePlayer(const std::string& name);
    void closeBox();

    WidgetPointer<JMessageBox> box;    // that was opened last
    WidgetPointer<EditWidget> nameField;
    std::string selected;    // on the board
    std::string deleted;     // once it is confirmed
};
