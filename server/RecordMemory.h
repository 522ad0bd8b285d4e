#pragma once

struct _USER_DATA;

namespace server
{
/// Reduces the memory of a new or freshly loaded record, most of which is empty: its pages that contain only zeros return to
/// the system, which provides them anew when they are written. Nobody may hold an element of it yet.
void compactMemory(_USER_DATA& record);
} // namespace server
