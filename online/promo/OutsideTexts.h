#pragma once

#include <map>
#include <string>
#include <utility>

class Label;
class Widget;

// Texts that came from the net, in labels whose layout has its own for those that didn't.
class OutsideTexts
{
public:
    void show(Widget& parent, const std::string& label, const std::string& text);    // nothing for ""
    void clear();                                                                    // while the labels live

private:
    std::map<Label*, std::pair<bool, std::string>> own;
};
