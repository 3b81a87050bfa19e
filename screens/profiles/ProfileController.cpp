/*
 * Runs the choice of a player as a series of message boxes over the profile list. Each box is
 * opened with a tag: dialogShown() fills it by that tag, and dialogClosed() acts on the answer and
 * often opens the next one. A click on the board changes just "selected", and the middle button
 * makes that player the active one. "deleted" keeps a name until the question about it is
 * answered. A player called ProfileList::firstPlayer counts as nameless and is asked for a name.
 */
#include "screens/profiles/ProfileController.h"

#include "core/LocalizedText.h"
#include "core/Strings.h"
#include "game/profiles/ProfileList.h"
#include "ui/DialogManager.h"
#include "ui/JMessageBox.h"
#include "ui/Screens.h"

#include <Poco/Unicode.h>

namespace
{
ProfileList& players()
{
    return *getProfiles();
}

// Players with a name of their own: the others aren't on the board.
std::vector<std::string> getNames()
{
    std::vector<std::string> names;
    for (const auto& player : players().getProfiles())
    {
        if (player->getName() != ProfileList::firstPlayer)
            names.push_back(player->getName());
    }
    return names;
}

// Needs an active player. deletePlayer() sees to it that there is one again before it asks for
// anything.
bool isNameless()
{
    return players().getActive()->getName() == ProfileList::firstPlayer;
}
}

void ProfileController::willAppear()
{
    Widget::willAppear();
    hearWhileShown({"e_users"});
    // If another dialog is up, the question waits for the next appearance instead of covering it.
    if (isNameless() && getDialogManager()->isIdle())
        askForName();
}

void ProfileController::update(double elapsedMs)
{
    if (nameField)
        nameField->focused = true;    // also after a click beside it: there is nowhere else to type
    Widget::update(elapsedMs);
}

bool ProfileController::onEvent(const Event&)
{
    askWhoPlays();
    return false;
}

// The other two tags need nothing here, as their texts are passed when they are opened.
void ProfileController::dialogShown(Dialog*, DialogTag tag)
{
    if (tag == UserBoard)
        fillUserBoard();
    else if (tag == NewName)
        prepareNameBox();
}

void ProfileController::dialogClosed(Dialog* dialog, DialogTag tag)
{
    const int result = getAnswer(dialog);
    switch (tag)
    {
    case UserBoard:
        // Any other answer drops the choice: askWhoPlays() starts from the active player again.
        if (result == JMessageBox::MiddleButton)
            players().setActive(selected);
        break;
    case NewName:
        if (result == JMessageBox::MiddleButton)
            addPlayer(dialog->findChildOf<EditWidget>("edit")->getText());
        else if (getNames().empty())
            askForName();    // the saves need somebody whom they belong to
        else
            showUserBoard();
        break;
    case ConfirmDelete:
        if (result == JMessageBox::LeftButton)
            deletePlayer(deleted);
        break;
    case NameExists:
        // Whatever the answer, the player gets an empty box and another try.
        askForName();
        break;
    }
}

void ProfileController::closeBox()
{
    if (box)
        box->close();
    // Cleared at once, so that the methods that check "box" don't work on one that is closing.
    box = nullptr;
}

// The board: a slot for each player, and empty ones for more

void ProfileController::askWhoPlays()
{
    // Forgets a choice that was never applied.
    selected = players().getActive()->getName();
    showUserBoard();
}

// Leaves "selected" alone, unlike askWhoPlays(), so the choice survives a detour through the name
// box.
void ProfileController::showUserBoard()
{
    box = showMessageBoxOfType("profile/userboard.xml", this, UserBoard, "", "MESSAGEBOX_APPLY");
}

void ProfileController::fillUserBoard()
{
    const std::vector<std::string> names = getNames();
    // Ends at the first number that the XML has no slot for, so the XML decides how many can be
    // shown.
    for (std::size_t i = 0; JButton* slot = box ? box->findChildOf<JButton>("slot_" + std::to_string(i)) : nullptr; ++i)
    {
        // With two players, slots 0 and 1 hold them, slot 2 offers a new one and the rest are
        // hidden.
        slot->setVisible(i <= names.size());    // the one after the last player waits for somebody new
        fillSlot(*slot, i < names.size() ? names[i] : "");
    }
}

void ProfileController::fillSlot(JButton& slot, const std::string& player)
{
    const bool isSelected = !player.empty() && player == selected;
    slot.delegate = this;
    // buttonClicked() reads the player from here. An empty name marks the slot for a new one.
    slot.set("user_id", player);
    // The chosen slot can't be clicked again, and it is the one that shows its delete button.
    slot.setEnabled(!isSelected);
    // The flag has the placeholder looked up as a text key, while a player's name is shown as it
    // was typed.
    setChildText(slot, "text", player.empty(), player.empty() ? "PROFILE_NEW_PLAYER" : player);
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
    // Asked first, because the delete button carries the same "user_id" as its slot and would pass
    // for a choice.
    if (button->getName() == "del")
    {
        closeBox();
        deleted = player;
        askBeforeDeleting(this, ConfirmDelete, formatString(localizedText("MSGBOX_CONFIRM_DEL_USER"), player));
    }
    else if (player.empty())
    {
        closeBox();
        askForName();
    }
    else
    {
        // The board stays open and is drawn again. Nobody becomes active until the middle button
        // is pressed.
        selected = player;
        fillUserBoard();
    }
}

void ProfileController::deletePlayer(const std::string& name)
{
    players().remove(name);
    const std::vector<std::string> names = getNames();
    if (names.empty())
        players().add(ProfileList::firstPlayer);    // unless they are there anyway
    // Somebody may still be active if another player was deleted, and they stay so. Otherwise the
    // first name on the board takes over, or the nameless player if there is none.
    if (!players().getActive())
        players().setActive(names.empty() ? ProfileList::firstPlayer : names[0]);
    if (!isOnScreen())
        return;    // it went with the player; the next one is asked when it comes back
    if (names.empty())
        askForName();
    else
        askWhoPlays();
}

// The name of a new player

void ProfileController::askForName()
{
    box = showMessageBoxOfType("profile/entername.xml", this, NewName, "", "MESSAGEBOX_APPLY");
}

void ProfileController::prepareNameBox()
{
    nameField = box ? box->findChildOf<EditWidget>("edit") : nullptr;
    if (!nameField)
        return;
    nameField->listener = this;
    // Called by hand, as nothing has been typed yet: it gives the button its disabled look from
    // the start.
    onTextChanged(nameField.get());
    // The nameless player counts here too. While they are alone the size is 1 and the box offers
    // no way out without a name.
    if (auto* close = box->findChildOf<JButton>("close"))
        close->setVisible(players().getProfiles().size() > 1);
}

// Letters of any script, marks and the digits 0 to 9. Spaces and punctuation are refused, so
// typing "A d!a" leaves "Ada".
bool ProfileController::isCharAllowed(int character)
{
    Poco::Unicode::CharacterProperties properties;
    Poco::Unicode::properties(character, properties);
    const bool isMark = properties.category == Poco::Unicode::UCP_MARK;    // as many scripts write their vowels
    return isMark || Poco::Unicode::isAlpha(character) || (character >= '0' && character <= '9');
}

void ProfileController::onTextChanged(EditWidget* edit)
{
    auto* apply = box ? box->findChildOf<JButton>("middle") : nullptr;
    if (!apply)
        return;
    const bool hasName = !edit->getText().empty();
    apply->setEnabled(hasName);
    if (Widget* caption = apply->findChild("middle_text"))
        caption->setAlpha(hasName ? 1 : 0.55f);
}

void ProfileController::onEnter(EditWidget* edit)
{
    auto* apply = box ? box->findChildOf<JButton>("middle") : nullptr;
    // Goes through the button, so Enter ends in dialogClosed() just like a click. With an empty
    // field it does nothing.
    if (apply && !edit->getText().empty())
        box->buttonClicked(apply);
}

// The name has to be in the list before goOnAs() can hand the progress over to it. With a named
// player active, the newcomer is just saved and the active one stays.
void ProfileController::addPlayer(const std::string& name)
{
    if (players().find(name))
        showMessageBox(this, NameExists, "MSGBOX_USER_ALREADY_EXISTS", "MESSAGEBOX_CONTINUE");
    else if (!players().add(name))
        askForName();    // pasted, and no name
    else if (isNameless())
        players().goOnAs(name);    // or what they have found so far would be nobody's
    else
    {
        players().save();
        showUserBoard();    // where the new one can be chosen
    }
}
