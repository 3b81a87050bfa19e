#pragma once

#include "ui/Layout.h"
#include "ui/widgets/JButton.h"

#include <string>

// "LayoutLanguage": a button for each language in "field"; the command "language_change" takes over the chosen one.
class LayoutLanguage : public Layout, public JButtonDelegate, public DialogDelegate
{
public:
    void willAppear() override;
    bool handleCommand(const std::string& name, const std::vector<std::string>& params) override;
    void buttonClicked(JButton* button) override;
    void dialogClosed(Dialog* dialog, DialogTag tag) override;

private:
    std::string selected;
    std::string current;
};
