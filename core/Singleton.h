/*
 * Gives a class one shared object, built at the first call of instance() and closed to copying.
 */
#pragma once

class Noncopyable
{
public:
    Noncopyable() = default;
    Noncopyable(const Noncopyable&) = delete;
    Noncopyable& operator=(const Noncopyable&) = delete;
};

// Class X : public Singleton<X>.
template <class T> class Singleton : public Noncopyable
{
public:
    static T& instance()
    {
        static T object;
        return object;
    }
};
