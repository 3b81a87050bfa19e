#include "framework/Keyboard.h"

#include "core/KeyCode.h"
#include "core/Utf8.h"

#include <X11/XKBlib.h>
#include <X11/Xlib.h>
#include <X11/Xutil.h>
#include <X11/keysym.h>
#include <algorithm>
#include <clocale>
#include <iterator>
#include <string>

namespace
{
const std::map<KeySym, int> specialKeys = {
    {XK_BackSpace, 8},   {XK_Tab, 9},          {XK_Return, 13},     {XK_KP_Enter, 13},      {XK_Escape, 27},
    {XK_Delete, 127},    {XK_KP_Delete, 127},  {XK_Left, 356},      {XK_KP_Left, 356},      {XK_Up, 357},
    {XK_KP_Up, 357},     {XK_Right, 358},      {XK_KP_Right, 358},  {XK_Down, 359},         {XK_KP_Down, 359},
    {XK_Page_Up, 360},   {XK_KP_Page_Up, 360}, {XK_Page_Down, 361}, {XK_KP_Page_Down, 361}, {XK_Home, 362},
    {XK_KP_Home, 362},   {XK_End, 363},        {XK_KP_End, 363},    {XK_Insert, 364},       {XK_KP_Insert, 364},
    {XK_Control_L, 769}, {XK_Control_R, 770},  {XK_Alt_L, 1281},    {XK_Alt_R, 1282},       {XK_Shift_L, 2305},
    {XK_Shift_R, 2306},
};
}

// On a connection of its own, or freeglut would take the keys away.
Keyboard::Keyboard(Display* windowDisplay, unsigned long window, Listener listener)
    : window(window), listener(std::move(listener)), display(XOpenDisplay(DisplayString(windowDisplay)), XCloseDisplay)
{
    XSync(windowDisplay, False);    // now the window exists for others, too
    if (!display)
        return;
    XkbSetDetectableAutoRepeat(display.get(), True, nullptr);
    XSelectInput(display.get(), window, KeyPressMask | KeyReleaseMask);
    XSync(display.get(), False);    // before anybody can close the window
}

Keyboard::~Keyboard()
{
    if (input)
        XDestroyIC(input);
    if (method)
        XCloseIM(method);
}

// Puts accents and their letters together. Without a language of the system's it would know none, so it has to believe
// in one for a moment.
_XIC* Keyboard::openInput()
{
    const std::string locale = std::setlocale(LC_CTYPE, nullptr);
    std::setlocale(LC_CTYPE, "C.UTF-8");
    XSetLocaleModifiers("@im=none");
    method = XOpenIM(display.get(), nullptr, nullptr, nullptr);
    std::setlocale(LC_CTYPE, locale.c_str());
    return method ? XCreateIC(method, XNInputStyle, XIMPreeditNothing | XIMStatusNothing, XNClientWindow, window,
                              XNFocusWindow, window, nullptr)
                  : nullptr;
}

void Keyboard::tellNews()
{
    while (display && XPending(display.get()) > 0)
    {
        XEvent event;
        XNextEvent(display.get(), &event);
        if (event.type == KeyPress)
            press(event);
        else if (event.type == KeyRelease)
            release(event.xkey.keycode);
        else if (event.type == MappingNotify)
            XRefreshKeyboardMapping(&event.xmapping);
    }
}

void Keyboard::press(XEvent& event)
{
    const unsigned key = event.xkey.keycode;    // 0 for a letter with its accent
    if (held.contains(key))
        return;
    if (!method)
        input = openInput();
    if (XFilterEvent(&event, None))
        return;
    const int code = readCode(event);
    if (code == 0)
        return;
    held[key] = code;
    listener(code, true);
    if (key == 0)
        release(key);
}

void Keyboard::release(unsigned key)
{
    if (const auto entry = held.extract(key))
        listener(entry.mapped(), false);
}

int Keyboard::readCode(XEvent& event)
{
    char text[32] = {};
    KeySym symbol = NoSymbol;
    const int length = input ? Xutf8LookupString(input, &event.xkey, text, sizeof(text), &symbol, nullptr)
                             : XLookupString(&event.xkey, text, sizeof(text), &symbol, nullptr);
    if (const auto special = specialKeys.find(symbol); special != specialKeys.end())
        return special->second;
    if (symbol >= XK_F1 && symbol <= XK_F12)
        return f1Key + symbol - XK_F1;
    std::string_view letters(text, length);
    return letters.empty() ? 0 : toKeyCode(takeCharacter(letters));
}

void Keyboard::releaseForgotten()
{
    char down[32] = {};    // a bit for each key
    if (!held.empty())
        XQueryKeymap(display.get(), down);
    while (!held.empty() && std::count(std::begin(down), std::end(down), 0) == std::ssize(down))
        release(held.begin()->first);
}
