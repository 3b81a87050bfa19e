#pragma once

class LinkNode;

// What can be linked to has one of these. Its links become null when it goes.
class LinkAnchor
{
public:
    LinkAnchor() = default;
    LinkAnchor(const LinkAnchor&) {}    // a copy has links of its own
    LinkAnchor& operator=(const LinkAnchor&) { return *this; }
    ~LinkAnchor() { cut(); }
    void cut();

private:
    friend class LinkNode;
    LinkNode* first = nullptr;
};

class LinkNode
{
protected:
    LinkNode() = default;
    ~LinkNode() { detach(); }
    bool isAttached() const { return anchor != nullptr; }
    void attach(LinkAnchor& target);
    void detach();

private:
    friend class LinkAnchor;
    LinkAnchor* anchor = nullptr;
    LinkNode* previous = nullptr;    // the other links to the same object
    LinkNode* next = nullptr;
};

// A pointer that becomes null when its object is deleted. `Root` is the base of T that holds the `linkAnchor`.
template <class T, class Root = T> class Link : private LinkNode
{
public:
    Link() = default;
    Link(T* target) { set(target); }
    Link(const Link& other) { set(other.get()); }
    Link& operator=(const Link& other)
    {
        if (get() != other.get())
        {
            detach();
            set(other.get());
        }
        return *this;
    }

    T* get() const { return isAttached() ? object : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return isAttached(); }

private:
    void set(T* target)
    {
        object = target;
        if (target)
            attach(static_cast<Root*>(target)->linkAnchor);
    }

    T* object = nullptr;
};
