#pragma once

#include <memory>

/// A picture made ready for the screen, at the very size at which it is drawn: only plain copies are fast.
class Texture
{
public:
    virtual ~Texture() = default;

    int Width() const { return _width; }
    int Height() const { return _height; }

protected:
    Texture(int width, int height) : _width(width), _height(height) {}

private:
    int _width, _height;
};

using TexturePtr = std::shared_ptr<const Texture>;
