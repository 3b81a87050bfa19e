#include "screens/profiles/ProfileController.h"

#include "core/Application.h"
#include "game/profiles/ProfileList.h"
#include "ui/JMessageBox.h"

#include <algorithm>
#include <cctype>

namespace
{
ProfileList& players()
{
    return *Application::instance()->getProfiles();
}

bool isNamed(const std::unique_ptr<Profile>& player)
{
    return player->getName() != ProfileList::firstPlayer;
}

bool hasNamedPlayers()
{
    return std::ranges::any_of(players().getProfiles(), isNamed);
}

std::string getActiveName()
{
    return players().getActive() ? players().getActive()->getName() : "";
}

void enable(JButton& button, bool enabled)
{
    button.enabled = enabled;
    button.setState(enabled ? "" : "disable");
}
}

void ProfileController::willAppear()
{
    Widget::willAppear();
    EventDispatcher::instance().subscribe("e_users", this);
    if (!asksForName && !hasNamedPlayers())
        askForName(FirstName);
}

void ProfileController::didDisappear()
{
    EventDispatcher::instance().unsubscribeAll(this);
    Widget::didDisappear();
}

bool ProfileController::onEvent(const Event&)
{
    selected = getActiveName();
    showUserBoard();
    return false;
}

void ProfileController::dialogShown(Dialog*, DialogTag tag)
{
    if (tag == UserBoard)
        fillUserBoard();
    else if (tag == NewName || tag == FirstName)
        prepareNameBox();
}

void ProfileController::dialogClosed(Dialog* dialog, DialogTag tag)
{
    const int result = dynamic_cast<JMessageBox*>(dialog)->getResult();
    switch (tag)
    {
    case UserBoard:
        if (result == JMessageBox::MiddleButton)
        {
            players().setActive(selected);
            players().save();
        }
        break;
    case NewName:
    case FirstName:
        asksForName = false;
        if (result == JMessageBox::MiddleButton)
            addPlayer(dialog->findChildOf<EditWidget>("edit")->getText(), static_cast<Tag>(tag));
        else if (tag == FirstName)
            askForName(FirstName);    // the saves need somebody whom they belong to
        else
            showUserBoard();
        break;
    case ConfirmDelete:
        if (result == JMessageBox::LeftButton)
            deletePlayer(deleted);
        break;
    case NameExists:
        askForName(NewName);
        break;
    }
}

void ProfileController::closeBox()
{
    if (box)
        box->close();
    box = nullptr;
}

// The board: a slot for each player, and empty ones for more

void ProfileController::showUserBoard()
{
    box =
        Application::instance()->showMessageBoxOfType("profile/userboard.xml", this, UserBoard, "", "MESSAGEBOX_APPLY");
}

void ProfileController::fillUserBoard()
{
    std::vector<std::string> names;
    for (const auto& player : players().getProfiles())
    {
        if (isNamed(player))
            names.push_back(player->getName());
    }

    for (std::size_t i = 0; JButton* slot = box ? box->findChildOf<JButton>("slot_" + std::to_string(i)) : nullptr; ++i)
        fillSlot(*slot, i < names.size() ? names[i] : "");
}

void ProfileController::fillSlot(JButton& slot, const std::string& player)
{
    const bool isSelected = !player.empty() && player == selected;
    slot.delegate = this;
    slot.set("user_id", player);
    enable(slot, !isSelected);
    if (auto* text = slot.findChildOf<Label>("text"))
        text->setText(false, player.empty() ? "---" : player);
    if (auto* deleteButton = slot.findChildOf<JButton>("del"))
    {
        deleteButton->delegate = this;
        deleteButton->set("user_id", player);
        deleteButton->setVisible(isSelected);
    }
}

void ProfileController::buttonClicked(JButton* button)
{
    const std::string player = button->get("user_id");
    if (button->getName() == "del")
    {
        closeBox();
        deleted = player;
        Application::instance()->showMessageBox(this, ConfirmDelete, "MSGBOX_CONFIRM_DEL_USER", "MESSAGEBOX_YES",
                                                "MESSAGEBOX_NO");
    }
    else if (player.empty())
    {
        closeBox();
        askForName(NewName);
    }
    else
    {
        selected = player;
        fillUserBoard();
    }
}

void ProfileController::deletePlayer(const std::string& name)
{
    players().remove(name);
    if (players().getProfiles().empty())
        players().add(ProfileList::firstPlayer);
    if (!players().getActive())
    {
        players().setActive(players().getProfiles()[0]->getName());
        players().save();
    }
    if (!hasNamedPlayers())
        askForName(FirstName);
}

// The name of a new player

void ProfileController::askForName(Tag tag)
{
    asksForName = true;
    box = Application::instance()->showMessageBoxOfType("profile/entername.xml", this, tag, "", "MESSAGEBOX_APPLY");
}

void ProfileController::prepareNameBox()
{
    auto* edit = box ? box->findChildOf<EditWidget>("edit") : nullptr;
    if (!edit)
        return;
    edit->listener = this;
    edit->focused = true;
    onTextChanged(edit);
    if (auto* close = box->findChildOf<JButton>("close"))
        close->setVisible(players().getProfiles().size() > 1);
}

bool ProfileController::isCharAllowed(int character)
{
    return character < 128 && std::isalnum(character);
}

void ProfileController::onTextChanged(EditWidget* edit)
{
    auto* apply = box ? box->findChildOf<JButton>("middle") : nullptr;
    if (!apply)
        return;
    const bool hasName = !edit->getText().empty();
    enable(*apply, hasName);
    if (Widget* caption = apply->findChild("middle_text"))
        caption->setAlpha(hasName ? 1 : 0.55f);
}

void ProfileController::onEnter(EditWidget* edit)
{
    auto* apply = box ? box->findChildOf<JButton>("middle") : nullptr;
    if (apply && !edit->getText().empty())
        box->buttonClicked(apply);
}

void ProfileController::addPlayer(const std::string& name, Tag tag)
{
    if (players().find(name))
    {
        Application::instance()->showMessageBox(this, NameExists, "MSGBOX_USER_ALREADY_EXISTS", "MESSAGEBOX_CONTINUE");
        return;
    }
    if (!players().add(name))
    {
        askForName(tag);    // pasted, and no name
        return;
    }

    if (tag == FirstName)
        players().setActive(name);
    else
        showUserBoard();
    players().save();
}
