/*
 * Turns the JSON of one template into a tree of scene objects in two passes. The first walks the
 * JSON, makes the objects and components and queues each component with its fields. The second
 * reads the queued fields, so that a reference can reach an object that stands later in the file.
 * Both passes share the reader's root, queue and current object, from which references inside the
 * tree are followed. A failure in either pass takes the template out of the content again.
 */
#include "engine/content/TemplateReader.h"

#include "engine/content/Content.h"
#include "engine/core/Types.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/TreeCopy.h"

#include <set>

namespace
{
// Read adds a template to the content before it is complete; this set is how Extend tells such a
// half-read one from a finished one.
std::set<std::string> unfinished; // templates whose fields are still being read
// The queue keeps pointers to JSON, so the empty fields of a component given by bare name need an
// object that outlasts the reader.
const Json noFields = Json::object();
}

SceneObject& TemplateReader::Read(const std::string& path, const std::string& name, const Json& json)
{
    TemplateReader reader(path);
    auto* root = new SceneObject;
    root->SetName(name);
    reader._root = root;
    // The content owns the root from here on. It is added this early so that templates read
    // meanwhile can refer back to it.
    Content::Add(path, std::unique_ptr<Referable>(root));
    unfinished.insert(path);
    try
    {
        reader.ReadObject(*root, json);
        reader.ReadFields();
    }
    catch (...)
    {
        unfinished.erase(path);
        Content::Remove(path);
        throw;
    }
    unfinished.erase(path);
    return *root;
}

void TemplateReader::ReadObject(SceneObject& object, const Json& json)
{
    if (!json.is_object())
        Fail("an object is wanted here");
    // The base comes first, wherever its key stands, because the other keys change or add to what
    // was copied from it.
    if (const auto base = json.find("extends"); base != json.end())
        Extend(object, *base);
    for (const auto& [key, value] : json.items())
    {
        const Place at(*this, key);
        if (key == "components")
            ReadComponents(object, value);
        else if (key == "children")
            ReadChildren(object, value);
        else if (key == "override")
            for (const auto& [path, changes] : value.items())
            {
                const Place below(*this, path);
                SceneObject* target = object.FindChild(path);
                if (!target)
                    Fail("there is no such object to override");
                ReadObject(*target, changes);
            }
        else if (key == "rect")
            AddFields(object, "UiRect", value, 0);
        else if (key != "extends")
            ReadPlacement(object, key, value);
    }
}

void TemplateReader::ReadPlacement(SceneObject& object, std::string_view key, const Json& json)
{
    if (key == "active")
        ReadJson(json, object._active, *this);
    else if (key == "tag")
        ReadJson(json, object.tag, *this);
    else if (key == "layer")
        ReadJson(json, object.layer, *this);
    else if (key == "position")
        ReadJson(json, object._localPosition, *this);
    else if (key == "rotation")
    {
        // A single number turns around y: 90 becomes (0, 90, 0) degrees.
        glm::vec3 degrees{0};
        json.is_number() ? ReadJson(json, degrees.y, *this) : ReadJson(json, degrees, *this);
        object._localRotation = glm::quat(glm::radians(degrees));
    }
    else if (key == "scale")
    {
        // A single number scales all axes alike: 2 becomes (2, 2, 2).
        if (json.is_number())
            object._localScale = glm::vec3(json.get<float>());
        else
            ReadJson(json, object._localScale, *this);
    }
    else
        Fail("an object has no such part");
}

void TemplateReader::Extend(SceneObject& object, const Json& base)
{
    const std::string path = base.is_string() ? base.get<std::string>() : "";
    if (!path.starts_with('@'))
        Fail("'extends' wants a reference to a template, like \"@UI/Window\"");
    // A half-read template may lack objects and field values, and the copy would lack them too.
    // This also catches a file that extends itself, as Read has already entered its path.
    if (unfinished.contains(path.substr(1)))
        Fail(fmt::format("{} refers to this file, so this file can't extend it", path));
    const SceneObject* extended = Content::FindTemplate(path.substr(1));
    if (!extended)
        Fail(fmt::format("it extends {}, but there is no such template", path));
    TreeCopy copy;
    copy.CopyInto(*extended, object);
    copy.FollowReferences();
}

void TemplateReader::ReadComponents(SceneObject& object, const Json& json)
{
    if (!json.is_array())
        Fail("a list of components is wanted here");
    // Tells entries of the same name apart. The entries Door, Lamp, Door get the occurrences 0, 0
    // and 1; if the object inherited one Door, the first entry changes it and the last adds a
    // second.
    std::map<std::string, int> occurrences;
    for (const Json& entry : json)
    {
        const bool isNamed = entry.is_object() && entry.size() == 1;
        if (!entry.is_string() && !isNamed)
            Fail("a component is its name, or { \"Name\": { fields } }");
        const std::string name = isNamed ? entry.begin().key() : entry.get<std::string>();
        AddFields(object, name, isNamed ? entry.begin().value() : noFields, occurrences[name]++);
    }
}

void TemplateReader::AddFields(SceneObject& object, const std::string& typeName, const Json& fields, int occurrence)
{
    const TypeInfo* type = TypeInfo::FindAnywhere(typeName);
    if (!type)
        Fail(fmt::format("there is no component '{}'", typeName));
    // An object that extends another names a component to change it; what the other lacks is added.
    for (const auto& component : object._components)
        if (&TypeInfo::Of(*component) == type && occurrence-- == 0)
        {
            _fields.push_back({component.get(), type, &fields, false});
            return;
        }
    if (!type->create || !type->IsA(TypeInfo::Of<Component>()))
        Fail(fmt::format("{} is no component that can be made", typeName));
    _fields.push_back({&object.Add(*type), type, &fields, true});
}

void TemplateReader::ReadChildren(SceneObject& object, const Json& json)
{
    if (!json.is_object())
        Fail("names with objects are wanted here");
    for (const auto& [name, value] : json.items())
    {
        const Place at(*this, name);
        SceneObject* child = object.FindChild(name);
        // A child that is already there, such as one from the extended template, is changed in
        // place.
        if (!child)
        {
            child = new SceneObject;
            child->_name = name;
            child->_parent = &object;
            object._children.push_back(child);
        }
        ReadObject(*child, value);
    }
}

// Works through the queue in order. A component can be in it twice, through "children" and
// "override"; the later entry then overwrites the fields that both name.
void TemplateReader::ReadFields()
{
    for (const auto& [component, type, json, isNew] : _fields)
    {
        _current = &component->Object();
        const std::string place = _current->GetScenePath() + type->shortName;
        const Place at(*this, place);
        void* address = type->address(component);
        for (const auto& [name, value] : json->items())
            if (name == "enabled")
                ReadJson(value, component->_enabled, *this);
            else
                type->ReadField(name, value, address, *this);
    }
    // A second loop, so that OnAuthored finds the fields of the whole tree read. Components that
    // were already there are left out.
    for (const auto& [component, type, json, isNew] : _fields)
        if (isNew)
            Check([&] { component->OnAuthored(); },
                  [&] { return component->Object().GetScenePath() + type->shortName; });
}

// From the current object, "../Door/Handle" goes to the parent, its child Door and then Handle;
// with a leading slash the walk starts at the root. A step that finds nothing leaves null, which
// ends the loop and fails.
SceneObject& TemplateReader::FollowPath(std::string_view path) const
{
    SceneObject* object = path.starts_with('/') ? _root : _current;
    std::size_t start = path.starts_with('/') ? 1 : 0;
    while (object && start < path.size())
    {
        const std::size_t end = std::min(path.find('/', start), path.size());
        const std::string_view step = path.substr(start, end - start);
        if (step == "..")
            object = object->Parent();
        else if (step != ".")
            object = object->FindChild(step);
        start = end + 1;
    }
    if (!object)
        Fail(fmt::format("there is no object at @{}", path));
    return *object;
}

// Prefers the target itself, then its first component that fits. Null means that the target exists
// but nothing on it fits; a malformed reference or a missing target fails instead.
Described* TemplateReader::Resolve(std::string_view reference, Fits fits)
{
    if (!reference.starts_with('@') || reference.size() < 2)
        Fail(fmt::format("'{}' is no reference; one looks like \"@Items/Tomato\" or \"@./Child\"", reference));
    reference.remove_prefix(1);
    const bool isInside = reference[0] == '.' || reference[0] == '/';
    if (isInside && !_root)
        Fail("an asset has no objects to refer to");
    Referable* target = isInside ? &FollowPath(reference) : Content::Find(std::string(reference));
    if (!target)
        Fail(fmt::format("there is no content/{}.json", reference));
    if (fits(*target))
        return target;
    if (auto* object = dynamic_cast<SceneObject*>(target))
        for (const auto& component : object->Components())
            if (fits(*component))
                return component.get();
    return nullptr;
}
