#include "ui/Link.h"

void LinkAnchor::cut()
{
    while (first)
        first->detach();
}

void LinkNode::attach(LinkAnchor& target)
{
    anchor = &target;
    next = target.first;
    if (next)
        next->previous = this;
    target.first = this;
}

void LinkNode::detach()
{
    if (!anchor)
        return;
    (previous ? previous->next : anchor->first) = next;
    if (next)
        next->previous = previous;
    anchor = nullptr;
    previous = next = nullptr;
}
