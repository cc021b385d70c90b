/*
 * Reports sprites that are named in the content but have no picture. Templates are searched
 * through all their components, data assets through their own fields, and a file that is neither
 * is passed over.
 */
#include "app/rules/ContentFiles.h"
#include "app/rules/Rules.h"
#include "engine/content/Content.h"
#include "engine/core/Types.h"
#include "engine/draw/SpriteArt.h"
#include "engine/scene/SceneObject.h"

namespace
{
/// The sprites in an object's fields that nobody has drawn.
std::vector<Sprite> MissingPictures(Described& object)
{
    std::vector<Sprite> missing;
    // The type's description leads to each field's place in the object. Only fields that are a
    // Sprite themselves count, not lists of them, and an empty sprite is no mistake.
    const TypeInfo& type = TypeInfo::Of(object);
    for (const Member* field : type.fields)
        if (*field->type->type == typeid(Sprite))
            if (const auto& sprite = *static_cast<const Sprite*>(field->Address(type.address(&object)));
                sprite && !SpriteArt::Exists(sprite))
                missing.push_back(sprite);
    return missing;
}

/// Not those who only extend it.
bool IsNamedIn(const std::string& path, const Sprite& sprite)
{
    // The quotes keep "tomato" from being found in "tomato_big". A file that can't be read counts
    // as empty.
    return Content::ReadFile(path + ".json").value_or("").find('"' + sprite.name + '"') != std::string::npos;
}
}

void Rules::PicturesExist(Mistakes& mistakes)
{
    for (const std::string& path : ContentFiles::All())
        if (const SceneObject* root = Content::FindTemplate(path))
        {
            // A template also shows what it has from the one it extends, so IsNamedIn leaves the
            // mistake to the file that writes the name.
            for (Component* component : root->FindAllBelow<Component>())
                for (const Sprite& sprite : MissingPictures(*component))
                    if (IsNamedIn(path, sprite))
                        mistakes.Add(path, component->Object(), fmt::format("there is no picture \"{}\"", sprite.name));
        }
        else if (auto* asset = Content::FindAsset<DataAsset>(path))
            for (const Sprite& sprite : MissingPictures(*asset))
                mistakes.Add(path, fmt::format("there is no picture \"{}\"", sprite.name));
}
