#pragma once

#include "core/EventDispatcher.h"
#include "ui/Layout.h"
#include "ui/widgets/JCheckButton.h"

#include <string>

// "LayoutOptions": each setting has two buttons, "sound_on" and "sound_off" for instance. The one that suits the
// setting shows, and a click on it flips the setting. The CheckButtons "facebook" and "twitter" log in and out.
class LayoutOptions : public Layout, public JButtonDelegate, public JCheckButtonDelegate, public EventListener
{
public:
    void willAppear() override;
    void onResume() override { showNetworks(); }    // who has closed the page of a login may want another
    void buttonClicked(JButton* button) override;
    void confirmChange(JCheckButton* button, std::function<void(bool accepted)> complete) override;
    bool onEvent(const Event& event) override;

private:
    void showSettings();
    void showNetworks();
    void showPresentNews();
};

// "LayoutOptionsLandscape": also has the buttons of the languages, in "field" and "fieldo".
class LayoutOptionsLandscape : public LayoutOptions, public DialogDelegate
{
public:
    void willAppear() override;
    void buttonClicked(JButton* button) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    void chooseLanguage(const std::string& code);
    void markLanguages(const std::string& code);

    std::string selectedLanguage;
};
