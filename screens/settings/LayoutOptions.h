#pragma once

#include "core/EventDispatcher.h"
#include "ui/Layout.h"
#include "ui/widgets/JButton.h"

#include <string>

// "LayoutOptions": each setting has two buttons, "sound_on" and "sound_off" for instance. The one that suits the
// setting shows, and a click on it flips the setting.
class LayoutOptions : public Layout, public JButtonDelegate, public EventListener
{
public:
    void willAppear() override;
    void didDisappear() override;
    void buttonClicked(JButton* button) override;
    bool onEvent(const Event& event) override;

private:
    void showSettings();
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
