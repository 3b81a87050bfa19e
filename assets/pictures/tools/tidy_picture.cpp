// tidy_picture PICTURE...     mends the colours under the edges of what was drawn

#include "Picture.h"

#include <exception>
#include <iostream>
#include <span>

int main(int count, char** values)
{
    try
    {
        for (const std::string path : std::span(values, count).subspan(1))
            savePng(loadPng(path), path);
    }
    catch (const std::exception& error)
    {
        std::cerr << error.what() << "\n";
        return 1;
    }
    return 0;
}
