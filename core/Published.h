#pragma once

// Makes the game's one object of its class known to everybody for as long as it lives. A manager holds this as its last
// member, and the function beside the class finds it:
//
//     Published<WeatherManager> published{this};
//     inline WeatherManager* getWeather() { return Published<WeatherManager>::get(); }
template <class T> class Published
{
public:
    explicit Published(T* object) : object(object) { current = object; }
    ~Published()
    {
        if (current == object)
            current = nullptr;
    }
    Published(const Published&) = delete;
    Published& operator=(const Published&) = delete;

    static T* get() { return current; }    // null until it is made

private:
    inline static T* current = nullptr;
    T* const object;
};
