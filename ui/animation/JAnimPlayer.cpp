/*
 * Keeps animations by name and advances at most one of them, the current one. Loading fills the
 * map, appearing binds every animation to the layout and starts the automatic one, and an event
 * can switch to another or stop. The map owns the animations; the current pointer only refers into
 * it.
 */
#include "ui/animation/JAnimPlayer.h"

#include "core/JsonDocument.h"
#include "core/Xml.h"
#include "framework/Batch.h"

void JAnimPlayer::loadFromXml(const std::string& basePath, const TiXmlElement* element)
{
    Widget::loadFromXml(basePath, element);
    if (!element)
        return;
    autoName = getXmlAttribute(element, "auto");
    loop = getXmlAttributeInt(element, "loop") != 0;
    event = getXmlAttribute(element, "event");
    for (auto* child : getXmlChildren(element))
        if (std::unique_ptr<JAnim> anim = createObject<JAnim>(child->ValueStr()))
        {
            anim->load(child);
            // Of two animations with the same name the first one stays.
            anims.try_emplace(anim->getName(), std::move(anim));
        }
}

void JAnimPlayer::didAppear()
{
    Widget::didAppear();
    for (const auto& [name, anim] : anims)
        anim->bind();
    if (!autoName.empty())
        play(autoName);
    EventDispatcher::instance().subscribe(event, this);
}

void JAnimPlayer::play(const std::string& name)
{
    const auto found = anims.find(name);
    current = found == anims.end() ? nullptr : found->second.get();
    if (current)
        current->reset();
}

void JAnimPlayer::update(double elapsedMs)
{
    Widget::update(elapsedMs);
    JAnim* const running = current;    // its events may start another one
    if (!running)
        return;
    if (!loop && !running->isOver())
        answerAtOnce();
    running->update(elapsedMs);
    // Tests the animation that was just updated, even if an event has made another one current.
    // Time beyond the end is dropped, not carried into the next round.
    if (loop && running->isOver())
        running->reset();
}

bool JAnimPlayer::onEvent(const Event& heard)
{
    const JsonDocument* data = heard.data.as<JsonDocument>();
    if (data && !event.empty() && heard.name == event)
    {
        // Replaces the value from the XML, for later runs as well.
        loop = data->child("loop").asBool();
        play(data->child("name").asString());
    }
    return false;
}
