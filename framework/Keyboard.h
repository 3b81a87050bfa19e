#pragma once

#include <functional>
#include <map>
#include <memory>

struct _XDisplay;
struct _XIM;
struct _XIC;
union _XEvent;

// What is typed into a window: letters of every language, accents that are typed first, and all other keys. freeglut
// knows the letters of Western Europe alone.
class Keyboard
{
public:
    using Listener = std::function<void(int code, bool down)>;    // codes as in KeyCode.h, one press however long
    Keyboard(_XDisplay* display, unsigned long window, Listener listener);
    ~Keyboard();
    Keyboard(const Keyboard&) = delete;

    void tellNews();
    void releaseForgotten();    // while another window has the keyboard, nobody tells us that a key is let go

private:
    void press(_XEvent& event);
    void release(unsigned key);
    int readCode(_XEvent& event);
    _XIC* openInput();

    unsigned long window;
    Listener listener;
    std::unique_ptr<_XDisplay, int (*)(_XDisplay*)> display;
    _XIM* method = nullptr;
    _XIC* input = nullptr;
    std::map<unsigned, int> held;    // the code that the press of each key reported
};
