/*
 * Loads a small ARB fragment program and switches it on if no GL error is pending afterwards.
 * Where the extension is missing, or an error shows up, drawing stays with the fixed pipeline.
 */
#include "framework/PixelProgram.h"

#include <GL/freeglut.h>
#include <GL/glext.h>
#include <string_view>

void usePixelProgram()
{
    constexpr std::string_view text = R"(!!ARBfp1.0
TEMP pixel;
TEX pixel, fragment.texcoord, texture, 2D;
MUL result.color, pixel, fragment.color;
END)";

    if (!glutExtensionSupported("GL_ARB_fragment_program"))
        return;
    GLuint program = 0;
    glGenProgramsARB(1, &program);
    glBindProgramARB(GL_FRAGMENT_PROGRAM_ARB, program);
    glProgramStringARB(GL_FRAGMENT_PROGRAM_ARB, GL_PROGRAM_FORMAT_ASCII_ARB, text.size(), text.data());
    if (glGetError() == GL_NO_ERROR)
        glEnable(GL_FRAGMENT_PROGRAM_ARB);
}
