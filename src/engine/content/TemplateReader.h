#pragma once

#include "engine/core/JsonReader.h"

#include <string>
#include <vector>

class Component;
class SceneObject;
class TypeInfo;

/// Reads one content file. content/README.md teaches the format.
class TemplateReader : public JsonReader
{
public:
    explicit TemplateReader(const std::string& path) : JsonReader(Rules::Content, "content/" + path + ".json") {}

    /// Reads a template and adds it to the content under its path.
    static SceneObject& Read(const std::string& path, const std::string& name, const Json& json);

    Described* Resolve(std::string_view reference, Fits fits) override;

private:
    struct Fields
    {
        Component* component;
        const TypeInfo* type;
        const Json* json;
        bool isNew;
    };

    void ReadObject(SceneObject& object, const Json& json);
    void ReadPlacement(SceneObject& object, std::string_view key, const Json& json);
    void Extend(SceneObject& object, const Json& base);
    void ReadComponents(SceneObject& object, const Json& json);
    void AddFields(SceneObject& object, const std::string& typeName, const Json& fields, int occurrence);
    void ReadChildren(SceneObject& object, const Json& json);
    void ReadFields();
    SceneObject& FollowPath(std::string_view path) const;

    SceneObject* _root = nullptr;
    SceneObject* _current = nullptr; // whose fields are being read
    std::vector<Fields> _fields;     // read when the whole tree stands, since they may refer to all of it
};
