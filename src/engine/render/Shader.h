#pragma once

#include <cstdint>
#include <string>

/// Compiles and links a shader program. Returns its OpenGL name. Throws std::runtime_error.
uint32_t linkProgram(const std::string& vertexShader, const std::string& pixelShader);
