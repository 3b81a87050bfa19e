#include "progression/hints/HintDialog.h"

int getHintKind(const Event& useHint)
{
    const auto* good = useHint.data.as<std::string>();
    for (const int kind : {1, 2, 3})
        if (good && *good == "hint" + std::to_string(kind))
            return kind;
    return 0;
}

HintDialog::HintDialog() : Dialog("hint_dialog")
{
    setXmlFile("hint/hint.xml");
}

void HintDialog::willAppear()
{
    Dialog::willAppear();
    for (const char* event : {"event_artifact_use_hint", "event_artifact_need_buy_hint"})
        EventDispatcher::instance().subscribe(event, this);
    sendEvent("event_open_hint_dialog", this);
}

void HintDialog::didDisappear()
{
    EventDispatcher::instance().unsubscribeAll(this);
    Dialog::didDisappear();
}

bool HintDialog::touchDown(const ofPoint& point)
{
    Dialog::touchDown(point);
    return true;
}

bool HintDialog::onEvent(const Event& event)
{
    if (event.name == "event_artifact_need_buy_hint")
        Application::instance()->changeLayout("Shop");
    else if (const int kind = getHintKind(event); kind && delegate)
        delegate->onHintSelected(kind);
    return true;
}
