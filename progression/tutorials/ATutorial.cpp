/*
 * Holds the name of a tutorial, the layouts it belongs to and its progress, of which only
 * `complete` is saved.
 */
#include "progression/tutorials/ATutorial.h"

#include "core/Xml.h"

#include <algorithm>

ATutorial::ATutorial(const std::string& name, const std::string& layout) : name(name)
{
    addLayout(layout);
}

// Empty and repeated names are dropped, so a tutorial made with an empty layout is active nowhere
// until another is added.
void ATutorial::addLayout(const std::string& layout)
{
    if (!layout.empty() && !isActiveOn(layout))
        layouts.push_back(layout);
}

bool ATutorial::isActiveOn(const std::string& layout) const
{
    return std::ranges::find(layouts, layout) != layouts.end();
}

void ATutorial::saveState(TiXmlElement* element) const
{
    element->SetAttribute("id", name);
    element->SetAttribute("complete", complete ? 1 : 0);
}

void ATutorial::loadState(const TiXmlElement* element)
{
    complete = getXmlAttributeInt(element, "complete") != 0;
}

// Only clears the flags; stop() is not called for a tutorial that was running.
void ATutorial::reset()
{
    complete = false;
    running = false;
}
