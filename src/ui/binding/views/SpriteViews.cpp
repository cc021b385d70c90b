#include "engine/core/Log.h"
#include "engine/draw/SpriteArt.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "ui/binding/CodelessView.h"

namespace
{
/// Shows a picture that depends on a bound value.
class ImageView : public CodelessView
{
public:
    PropertyRef property;
    Ref<Image> image; // none: the object's own

    DESCRIBE(ImageView, (CodelessView), (property, image))

protected:
    virtual Sprite Shown() const = 0;

private:
    void OnAuthored() override
    {
        if (!image)
            image = Find<Image>();
    }

    std::vector<PropertyRef*> Properties() override { return {&property}; }

    void UpdateUI() override
    {
        if (image)
            image->sprite = Shown();
        CodelessView::UpdateUI();
    }
};
REGISTER_TYPE(ImageView)

/// The bound value is the picture.
class SpriteView : public ImageView
{
public:
    DESCRIBE(SpriteView, (ImageView), ())

private:
    Sprite Shown() const override { return property.GetValue<Sprite>(); }
};
REGISTER_TYPE(SpriteView)

/// The bound text is the picture's name. One that names none leaves the picture as it is.
class AddressedSpriteView : public ImageView
{
public:
    DESCRIBE(AddressedSpriteView, (ImageView), ())

private:
    Sprite Shown() const override
    {
        const Sprite wanted{property.GetValue<std::string>()};
        if (std::exchange(_currentSpriteAddress, wanted.name) == wanted.name)
            return image->sprite;
        if (SpriteArt::Exists(wanted))
            return wanted;
        Log::Error("Error: {0} Failed to load sprite", "Failed");
        return image->sprite;
    }

    mutable std::string _currentSpriteAddress;
};
REGISTER_TYPE(AddressedSpriteView)

/// The image's own picture while the bound value is true, another one while it isn't.
class SpriteSwapView : public ImageView
{
public:
    Sprite disabledSprite;

    DESCRIBE(SpriteSwapView, (ImageView), (disabledSprite))

private:
    void OnCreated() override
    {
        if (image)
            _normalSprite = image->sprite;
    }
    Sprite Shown() const override { return property.GetValue<bool>() ? _normalSprite : disabledSprite; }

    Sprite _normalSprite;
};
REGISTER_TYPE(SpriteSwapView)

/// One picture of a list, by the bound number.
class SpriteSelectView : public ImageView
{
public:
    std::vector<Sprite> sprites;

    DESCRIBE(SpriteSelectView, (ImageView), (sprites))

private:
    Sprite Shown() const override
    {
        if (sprites.empty())
            return image->sprite;
        return sprites[std::size_t(std::clamp(property.GetValue<int>(), 0, int(sprites.size()) - 1))];
    }
};
REGISTER_TYPE(SpriteSelectView)
}
