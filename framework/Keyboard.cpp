/*
 * Reads the keys of a window over a second X connection and tells a listener of presses and
 * releases as key codes, without repeats. tellNews takes the waiting events and hands them to
 * press and release. These keep `held`, which leads from X keycodes to the codes told, so that a
 * release matches its press and releaseForgotten can let go of what is left. The input method is
 * opened at the first press.
 */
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
// Looked up before the text, since keys such as Enter and Backspace yield characters, too.
const std::map<KeySym, int> specialKeys = {
    {XK_BackSpace, Key::Backspace},
    {XK_Tab, Key::Tab},
    {XK_Return, Key::Enter},
    {XK_KP_Enter, Key::Enter},
    {XK_Escape, Key::Escape},
    {XK_Delete, Key::Delete},
    {XK_KP_Delete, Key::Delete},
    {XK_Left, Key::Left},
    {XK_KP_Left, Key::Left},
    {XK_Up, Key::Up},
    {XK_KP_Up, Key::Up},
    {XK_Right, Key::Right},
    {XK_KP_Right, Key::Right},
    {XK_Down, Key::Down},
    {XK_KP_Down, Key::Down},
    {XK_Page_Up, Key::PageUp},
    {XK_KP_Page_Up, Key::PageUp},
    {XK_Page_Down, Key::PageDown},
    {XK_KP_Page_Down, Key::PageDown},
    {XK_Home, Key::Home},
    {XK_KP_Home, Key::Home},
    {XK_End, Key::End},
    {XK_KP_End, Key::End},
    {XK_Insert, Key::Insert},
    {XK_KP_Insert, Key::Insert},
    {XK_Control_L, Key::LeftControl},
    {XK_Control_R, Key::RightControl},
    {XK_Alt_L, Key::LeftAlt},
    {XK_Alt_R, Key::RightAlt},
    {XK_Shift_L, Key::LeftShift},
    {XK_Shift_R, Key::RightShift},
};
}

// On a connection of its own, or freeglut would take the keys away.
Keyboard::Keyboard(Display* windowDisplay, unsigned long window, Listener listener)
    : window(window), listener(std::move(listener)), display(XOpenDisplay(DisplayString(windowDisplay)), XCloseDisplay)
{
    XSync(windowDisplay, False);    // now the window exists for others, too
    if (!display)
        return;
    // A key held down then sends only further presses, which press() drops because the key is in
    // `held`.
    XkbSetDetectableAutoRepeat(display.get(), True, nullptr);
    XSelectInput(display.get(), window, KeyPressMask | KeyReleaseMask);
    XSync(display.get(), False);    // before anybody can close the window
}

Keyboard::~Keyboard()
{
    // The context goes before its method, and both before the connection, which `display` closes
    // only after this body.
    if (input)
        XDestroyIC(input);
    if (method)
        XCloseIM(method);
}

// Puts accents and their letters together. Without a language of the system's it would know none, so it has to believe
// in one for a moment.
_XIC* Keyboard::openInput()
{
    // Copied, because the next setlocale may overwrite the string.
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
    // XNextEvent would wait if nothing were there, so XPending is asked first.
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
    // A dead key ends here without being held, so its release tells nothing. The finished letter
    // comes later as a press with keycode 0.
    if (XFilterEvent(&event, None))
        return;
    const int code = readCode(event);
    if (code == 0)
        return;
    held[key] = code;
    listener(code, true);
    // No release follows for keycode 0. Left in `held`, it would block the next accented letter.
    if (key == 0)
        release(key);
}

void Keyboard::release(unsigned key)
{
    // Tells the code remembered from the press, even if Shift has changed since then.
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
        return Key::F1 + symbol - XK_F1;
    std::string_view letters(text, length);
    return letters.empty() ? 0 : toKeyCode(takeCharacter(letters));
}

void Keyboard::releaseForgotten()
{
    char down[32] = {};    // a bit for each key
    if (!held.empty())
        XQueryKeymap(display.get(), down);
    // Acts only when no key at all is down: a single pressed one leaves a byte that isn't 0, and
    // then everything stays held.
    while (!held.empty() && std::count(std::begin(down), std::end(down), 0) == std::ssize(down))
        release(held.begin()->first);
}
