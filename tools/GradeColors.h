#pragma once

#include <array>
#include <cstdint>

/// Colours of weapons of the grades 4 to 7, for their models and their icons.
constexpr std::array<uint32_t, 4> gradeColors{0x3CC8A0, 0xF05048, 0x9466F4, 0xFFB424};
