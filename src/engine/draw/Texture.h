#pragma once

#include <memory>

class Print;

/// A picture made ready for the screen, at the very size at which it is drawn: only plain copies are fast.
class Texture
{
public:
    virtual ~Texture() = default;
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    int Width() const { return _width; }
    int Height() const { return _height; }

protected:
    Texture(int width, int height) : _width(width), _height(height) {}

private:
    friend class Painter;

    /// Its pixels on the present renderer's canvas.
    virtual const Print& Pixels() const = 0;
    /// Whether those stand already, so that asking for them costs nothing.
    virtual bool HasPixels() const = 0;

    int _width, _height;
};

using TexturePtr = std::shared_ptr<const Texture>;
