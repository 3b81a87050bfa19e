#include "framework/CloseButton.h"

#include <X11/Xlib.h>
#include <utility>

// As in Xlibint.h, whose "min" and "max" nobody can live with.
struct _xEvent;
using MessageReader = Bool(Display*, XEvent*, _xEvent*);
extern "C" MessageReader* XESetWireToEvent(Display* display, int type, MessageReader* reader);

namespace
{
Atom closeMessage = None;
MessageReader* readMessage = nullptr;
bool isPressed = false;

// Runs as the connection's messages come in; what it refuses is never heard of.
Bool readUnlessClose(Display* display, XEvent* event, _xEvent* bytes)
{
    if (!readMessage(display, event, bytes))
        return False;
    const bool isClose = event->xclient.format == 32 && static_cast<Atom>(event->xclient.data.l[0]) == closeMessage;
    isPressed = isPressed || isClose;
    return !isClose;
}
}

CloseButton::CloseButton(_XDisplay* display)
{
    closeMessage = XInternAtom(display, "WM_DELETE_WINDOW", False);
    readMessage = XESetWireToEvent(display, ClientMessage, readUnlessClose);
}

bool CloseButton::takePress()
{
    return std::exchange(isPressed, false);
}
