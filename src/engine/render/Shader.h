#pragma once

#include <cstdint>
#include <string>

/// Compiles and links a shader program, and returns its OpenGL name. Throws std::runtime_error on failure.
uint32_t linkProgram(const std::string& vertexShader, const std::string& pixelShader);
