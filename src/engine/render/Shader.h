#pragma once

#include <cstdint>
#include <string>

/// A program for the graphics card, of the sources of its two halves; as OpenGL counts them. Throws std::runtime_error.
uint32_t linkProgram(const std::string& vertexShader, const std::string& pixelShader);
