/*
 * Builds an OpenGL program from two source texts, compiling each stage before linking; a failure
 * in either step throws with the driver's log, and an OpenGL context must be current.
 */
#include "engine/render/Shader.h"

#include <epoxy/gl.h>

#include <stdexcept>

namespace
{
GLuint compile(GLenum kind, const std::string& source)
{
    const GLuint shader = glCreateShader(kind);
    const char* const text = source.c_str();
    // With null lengths, OpenGL reads the text up to its terminating zero and copies it during the
    // call.
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    if (compiled) return shader;
    // A longer log is cut to 999 characters and a terminating zero.
    std::array<char, 1000> problem{};
    glGetShaderInfoLog(shader, problem.size(), nullptr, problem.data());
    throw std::runtime_error(std::string("a shader does not compile: ") + problem.data());
}
} // namespace

uint32_t linkProgram(const std::string& vertexShader, const std::string& pixelShader)
{
    const GLuint program = glCreateProgram();
    glAttachShader(program, compile(GL_VERTEX_SHADER, vertexShader));
    glAttachShader(program, compile(GL_FRAGMENT_SHADER, pixelShader));
    glLinkProgram(program);
    GLint linked = 0;
    // Stages that compile separately can still fail here, for example if their shared variables
    // differ in type.
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (linked) return program;
    std::array<char, 1000> problem{};
    glGetProgramInfoLog(program, problem.size(), nullptr, problem.data());
    throw std::runtime_error(std::string("a shader program does not link: ") + problem.data());
}
