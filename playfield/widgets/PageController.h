#pragma once

#include "core/EventDispatcher.h"
#include "ui/Widget.h"

// "PageController": shows one of its children at a time. An event whose first word is the name of another one turns the
// page. <PageController start="intro" event="e_page" reset="1">; with reset it opens at the start each time.
class PageController : public Widget, public EventListener
{
public:
    using Widget::Widget;

    void setPage(const std::string& name);    // an unknown one changes nothing

    void loadFromXml(const std::string& basePath, const TiXmlElement* element) override;
    void willAppear() override;
    void willDisappear() override;
    bool onEvent(const Event& event) override;

private:
    std::string getFirstPage() const;
    void showCurrentPage();

    bool reset = false;
    std::string startPage;
    std::string currentPage;
    std::string pageEvent;
};
