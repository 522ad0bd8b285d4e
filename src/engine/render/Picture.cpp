/*
 * Allocates a picture's pixels, all zero and therefore transparent.
 */
#include "engine/render/Picture.h"

Picture::Picture(int width, int height)
    : width_(width), height_(height), pixels_(static_cast<size_t>(width) * static_cast<size_t>(height))
{
}

Picture::~Picture() = default;
