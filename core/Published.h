#pragma once

// Makes the game's one object of its class known to everybody for as long as it lives. A manager holds this as its last
// member, and the function beside the class finds it:
//
//     Published<WeatherManager> published{this};
//     inline WeatherManager* getWeather() { return Published<WeatherManager>::get(); }
//
// Where there are several, as in a test that has weather of its own, the latest counts, and after it the one before.
template <class T> class Published
{
public:
    explicit Published(T* object) : object(object), former(latest) { latest = this; }
    ~Published()
    {
        Published** link = &latest;
        while (*link != this)
            link = &(*link)->former;
        *link = former;
    }
    Published(const Published&) = delete;
    Published& operator=(const Published&) = delete;

    static T* get() { return latest ? latest->object : nullptr; }    // null until it is made

private:
    inline static Published* latest = nullptr;
    T* const object;
    Published* former;
};
