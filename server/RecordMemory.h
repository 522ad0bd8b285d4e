#pragma once

struct _USER_DATA;

namespace server
{
/// Reduces the memory of a new or freshly loaded record, by releasing memory pages that contain only zeros. The caller must not
/// hold references to the record's elements yet.
void compactMemory(_USER_DATA& record);
} // namespace server
