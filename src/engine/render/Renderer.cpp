#include "engine/render/Picture.h"

GpuObject::~GpuObject() = default;

Held<Picture> RenderTexture::readBack() const { return std::make_shared<Picture>(width(), height()); }
