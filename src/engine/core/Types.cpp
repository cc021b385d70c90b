/*
 * Keeps a register of described classes and uses it to read, write and call objects by name.
 * Register only notes how a class is described; the TypeInfo is built at the first lookup and then
 * kept. A TypeInfo lists the members with their offsets, those of the bases included, and the JSON
 * functions walk that list, calling each field's own reader or writer. The registers have no lock,
 * so registering must be over before several threads look things up.
 */
#include "engine/core/Types.h"

#include "engine/core/Log.h"
#include "engine/core/StateRecord.h"
#include "engine/core/TypeUtil.h"

#include <boost/algorithm/string/predicate.hpp>
#include <cmath>
#include <typeindex>

namespace
{
// Stays in its map node for good, so a TypeInfo may be pointed to from anywhere. The once_flag can
// be neither copied nor moved, so the entry is built in place.
struct Entry
{
    const std::type_info* type;
    TypeInfo::Describe describe;
    // Also the sign that the name is taken: it is null only in a fresh entry.
    const char* source = nullptr;
    std::once_flag once;
    std::unique_ptr<TypeInfo> info; // made when the class is first asked for, on whatever thread
};

// A local static exists as soon as the first call needs it, whatever the order in which other
// statics are set up. std::less<> allows a lookup by string_view without making a string.
std::map<std::string, Entry, std::less<>>& ByName()
{
    static std::map<std::string, Entry, std::less<>> entries;
    return entries;
}

std::unordered_map<std::type_index, std::string>& Names()
{
    static std::unordered_map<std::type_index, std::string> names;
    return names;
}

std::unique_ptr<TypeInfo> Describe(const std::string& fullName, const Entry& entry)
{
    auto info = std::make_unique<TypeInfo>();
    info->fullName = fullName;
    // Without a dot rfind gives npos, and npos + 1 is 0, so the whole name is the short one.
    info->shortName = fullName.substr(fullName.rfind('.') + 1);
    info->type = entry.type;
    // Must come before the loop: the loop takes pointers into members, and a member added later
    // could move them all.
    entry.describe(*info);
    for (const Member& member : info->members)
        if (member.kind == Member::Kind::Field && !member.isStatic)
        {
            info->fields.push_back(&member);
            if (member.type->follow)
                info->followers.push_back(&member);
        }
    return info;
}

// Threads that ask at once wait for the one that builds it. If describing throws, the next caller
// tries again. A description must not ask for its own type here, since it would wait for itself.
const TypeInfo& Complete(const std::string& fullName, Entry& entry)
{
    std::call_once(entry.once, [&] { entry.info = Describe(fullName, entry); });
    return *entry.info;
}

constexpr const char* typeKey = "$type";
}

bool TypeInfo::Register(const std::type_info& type, std::string_view name, Describe describe, const char* source)
{
    std::string fullName(name);
    // Game::Shop::Item becomes Game.Shop.Item, the form used in lookups and in saved records.
    for (std::size_t colons; (colons = fullName.find("::")) != std::string::npos;)
        fullName.replace(colons, 2, ".");
    Entry& entry = ByName()[fullName];
    if (entry.source)
    {
        fmt::print(stderr, "Two classes are called {}: one in {}, the other in {}. Rename one.\n", fullName,
                   entry.source, source);
        // Ends the process at once, without running destructors or exit handlers.
        std::_Exit(EXIT_FAILURE);
    }
    entry.type = &type;
    entry.describe = describe;
    entry.source = source;
    Names()[type] = fullName;
    return true;
}

const TypeInfo* TypeInfo::Find(std::string_view fullName)
{
    const auto found = ByName().find(fullName);
    return found == ByName().end() ? nullptr : &Complete(found->first, found->second);
}

std::vector<std::string_view> RegisteredTypeNames()
{
    std::vector<std::string_view> names;
    for (const auto& [fullName, entry] : ByName())
        names.push_back(fullName);
    return names;
}

// Accepts a name without its namespace if only one class fits. Item finds Game.Item, since a dot
// stands before the match, but not Game.ShopItem. The exact name wins even when longer ones fit
// too.
const TypeInfo* TypeInfo::FindAnywhere(std::string_view name)
{
    if (const TypeInfo* exact = Find(name))
        return exact;
    const TypeInfo* found = nullptr;
    for (auto& [fullName, entry] : ByName())
        if (fullName.size() > name.size() && fullName.ends_with(name) &&
            fullName[fullName.size() - name.size() - 1] == '.')
        {
            // A second fit makes the name ambiguous, so none is chosen.
            if (found)
                return nullptr;
            found = &Complete(fullName, entry);
        }
    return found;
}

const TypeInfo* TypeInfo::Find(const std::type_info& type)
{
    const auto name = Names().find(type);
    return name == Names().end() ? nullptr : Find(name->second);
}

const TypeInfo& TypeInfo::Of(const std::type_info& type)
{
    if (const TypeInfo* info = Find(type))
        return *info;
    throw std::logic_error(fmt::format("The class {} has no REGISTER_TYPE line", type.name()));
}

// A RecordCopy answers with the type that it carries, not with its own class.
const TypeInfo& TypeInfo::Of(const Described& object)
{
    return Of(typeid(object) == typeid(RecordCopy) ? *static_cast<const RecordCopy&>(object).type : typeid(object));
}

// The base's members are copied, with offsets counted from the derived object: a field at 8 in a
// base that sits at 16 gets 24. Bases have to be added before the class's own members, because
// FindMember searches from the end.
void AddBase(TypeInfo& info, const TypeInfo& base, std::ptrdiff_t offset)
{
    info.bases.push_back(&base);
    for (Member member : base.members)
    {
        member.offset += offset;
        info.members.push_back(member);
    }
}

void AddField(TypeInfo& info, std::string_view name, const ValueType& type, std::ptrdiff_t offset)
{
    // For a field, access hands out the field's address through data, not its value. For a
    // property it fills a Value, as Get shows.
    const auto address = [](void* field, void* data) { *static_cast<void**>(data) = field; };
    info.members.push_back({name, Member::Kind::Field, false, &type, address, offset});
}

void AddMember(TypeInfo& info, const Member& member)
{
    info.members.push_back(member);
}

// A class is also its own base here, and indirect bases count.
bool TypeInfo::IsA(const TypeInfo& base) const
{
    return this == &base || std::any_of(bases.begin(), bases.end(), [&](auto* mine) { return mine->IsA(base); });
}

const Member* TypeInfo::FindMember(std::string_view name, Member::Kind kind, bool isStatic) const
{
    // From the end: a class's own member goes before one that it inherits.
    const auto found =
        std::find_if(members.rbegin(), members.rend(),
                     [&](const Member& member)
                     { return member.name == name && member.kind == kind && member.isStatic == isStatic; });
    return found == members.rend() ? nullptr : &*found;
}

// Content rules want the exact name and fail on an unknown one. Other rules try again without
// regard to case, then skip the field and note it as an oddity.
void TypeInfo::ReadField(std::string_view name, const Json& json, void* object, JsonReader& reader) const
{
    const Member* field = FindMember(name, Member::Kind::Field);
    if (!field && reader.rules != JsonReader::Rules::Content)
    {
        // Backwards like FindMember, so a derived class's field goes before an inherited one.
        const auto found = std::find_if(fields.rbegin(), fields.rend(),
                                        [&](auto* candidate) { return boost::iequals(candidate->name, name); });
        if (found == fields.rend())
            return reader.NoteOddity(name);
        field = *found;
    }
    if (!field || !field->type->read)
    {
        std::string names;
        for (const Member* known : fields)
            if (known->type->read)
                names += fmt::format(" {}", known->name);
        reader.Fail(fmt::format("{} has no field '{}'; it has:{}", shortName, name, names));
    }
    // A named variable, so that it lasts until the value below has been read.
    JsonReader::Place at(reader, name);
    field->type->read(json, field->Address(object), reader);
}

// Only fields named in the JSON are touched; the others keep what the object was made with. The
// type key isn't a field and is passed over.
void TypeInfo::Read(const Json& json, void* object, JsonReader& reader) const
{
    if (!json.is_object())
        reader.Fail(fmt::format("the fields of {} are wanted here", shortName));
    for (const auto& [name, value] : json.items())
        if (name != typeKey)
            ReadField(name, value, object, reader);
}

// Adds to an object that is there already, which keeps the type name that WriteObject has put in.
// Fields without a writer are left out.
void TypeInfo::Write(const void* object, Json& json) const
{
    if (!json.is_object())
        json = Json::object();
    for (const Member* field : fields)
        if (field->type->write)
            field->type->write(field->Address(const_cast<void*>(object)), json[std::string(field->name)]);
}

Value TypeInfo::Get(const Member& member, Described* object) const
{
    // Offsets count from the start of the described class, which needn't be where its Described
    // part lies; address() converts between the two. Static members have no owner.
    void* owner = member.isStatic ? nullptr : address(object);
    if (member.kind == Member::Kind::Field)
    {
        if (!member.type->box)
            throw TypeError(fmt::format("{}.{} can't be read by name", shortName, member.name));
        return member.type->box(member.Address(owner));
    }
    Value value;
    member.access(static_cast<char*>(owner) + member.offset, &value);
    return value;
}

// A field is overwritten directly, a property through its Set operation. TypeUtil::CanWrite tells
// beforehand whether either is possible.
void TypeInfo::Set(const Member& member, Described* object, const Value& value) const
{
    if (member.kind == Member::Kind::Field)
        return member.type->unbox(value, member.Address(member.isStatic ? nullptr : address(object)));
    const Member* setter = FindMember("Set" + std::string(member.name), Member::Kind::Operation, member.isStatic);
    if (!setter)
        throw TypeError(fmt::format("{}.{} can't be written", shortName, member.name));
    Call(*setter, object, value);
}

void TypeInfo::Call(const Member& operation, Described* object, const Value& argument) const
{
    // The offset leads to the base that declares the operation, which is the object its function
    // expects.
    void* owner = operation.isStatic ? nullptr : static_cast<char*>(address(object)) + operation.offset;
    operation.access(owner, const_cast<Value*>(&argument));
}

// An unknown name is an error in the program, not in data, and throws std::logic_error.
void CallByName(Described& object, std::string_view operation, const Value& argument)
{
    const TypeInfo& type = TypeInfo::Of(object);
    const Member* member = type.FindMember(operation, Member::Kind::Operation);
    if (!member)
        throw std::logic_error(fmt::format("{} has no operation '{}'", type.shortName, operation));
    type.Call(*member, &object, argument);
}

void ReadDescribed(const std::type_info& type, const Json& json, void* object, JsonReader& reader)
{
    TypeInfo::Of(type).Read(json, object, reader);
}

void WriteDescribed(const std::type_info& type, const void* object, Json& json)
{
    TypeInfo::Of(type).Write(object, json);
}

// Makes the object that the JSON names under its type key, or one of the wanted type when it names
// none. In a save the named type must also derive from the wanted one.
std::shared_ptr<Described> ReadObject(const std::type_info& wanted, const Json& json, JsonReader& reader)
{
    if (!json.is_object())
        reader.Fail("a record is wanted here");
    const auto name = json.find(typeKey);
    const bool named = name != json.end() && name->is_string();
    const TypeInfo* type = named ? TypeInfo::Find(name->get_ref<const std::string&>()) : &TypeInfo::Of(wanted);
    const bool isSaved = reader.rules == JsonReader::Rules::Save;
    if (type && isSaved && !type->IsA(TypeInfo::Of(wanted)))
        type = nullptr; // a file on the player's disk doesn't choose what else is made
    if (!type || !type->create)
    {
        // Only for exactly StateRecord: an UnknownRecord is no use to a caller that wants a
        // derived class. It carries the JSON along, and WriteObject puts it back unchanged.
        if (wanted == typeid(StateRecord))
        {
            reader.NoteOddity("a record of an unknown type");
            return std::make_shared<UnknownRecord>(json);
        }
        reader.Fail("a record of this type can't be made");
    }
    std::shared_ptr<Described> object = type->create();
    try
    {
        type->Read(json, type->address(object.get()), reader);
    }
    catch (const JsonError& failure)
    {
        // Outside a save, or for another wanted type, the error goes on to the caller.
        if (!isSaved || wanted != typeid(StateRecord))
            throw;
        Log::Error("{}. The record is kept, but its owner starts anew.", failure.what());
        reader.NoteOddity("a damaged record");
        return std::make_shared<UnknownRecord>(json); // one bad record doesn't cost the others around it
    }
    return object;
}

void WriteObject(const Described& object, Json& json)
{
    // Comes first, so that the kept JSON is written as it was found, its own type name included.
    if (const auto* unknown = dynamic_cast<const UnknownRecord*>(&object))
    {
        json = unknown->content;
        return;
    }
    const TypeInfo& type = TypeInfo::Of(object);
    json = Json::object();
    json[typeKey] = type.fullName;
    type.Write(type.address(const_cast<Described*>(&object)), json);
}

// Gives none for an unregistered class, where TypeInfo::Of would throw.
const TypeInfo* FindDescribed(const std::type_info& type)
{
    return TypeInfo::Find(type);
}

// Visits only the fields whose type has a follow function, gathered once in Describe. Without a
// type there is nothing to visit.
void FollowDescribed(const TypeInfo* type, void* object, const ValueType::Follow& follow)
{
    if (type)
        for (const Member* field : type->followers)
            field->type->follow(field->Address(object), follow);
}

// JSON null is a valid reference to nothing. Any other value has to be a string that resolves to
// an object for which fits holds.
Described* ReadReference(const Json& json, JsonReader& reader, bool (*fits)(const Described&))
{
    if (json.is_null())
        return nullptr;
    if (!json.is_string())
        reader.Fail("a reference (\"@…\") is wanted here");
    const auto& text = json.get_ref<const std::string&>();
    Described* target = reader.Resolve(text, fits);
    if (!target || !fits(*target))
        reader.Fail(fmt::format("{} is not of the type that is wanted here", text));
    return target;
}

Color ReadColor(const Json& json, JsonReader& reader)
{
    const std::string text = json.is_string() ? json.get<std::string>() : "";
    std::uint32_t number = 0;
    const auto end = text.data() + text.size();
    // Seven characters are # and six digits, nine add the transparency. The number must reach the
    // end of the text, so #12345G is refused.
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9) ||
        std::from_chars(text.data() + 1, end, number, 16).ptr != end)
        reader.Fail("a colour is wanted here, like #FB8C3C or with transparency #FB8C3C80");
    // Opaque unless told otherwise: #FB8C3C becomes FB8C3CFF, which gives red 251/255, green
    // 140/255, blue 60/255 and alpha 1.
    if (text.size() == 7)
        number = number << 8 | 0xFF;
    return {float(number >> 24) / 255, float(number >> 16 & 255) / 255, float(number >> 8 & 255) / 255,
            float(number & 255) / 255};
}

// Parts outside 0 to 1 are clamped, and alpha is written even when opaque. A part of 0.5 gives
// 127.5, rounded to 128 and written as 80; ReadColor returns it as 128/255, so a colour may shift
// slightly the first time but not after that.
std::string ColorText(const Color& color)
{
    const auto byte = [](float part) { return std::lround(std::clamp(part, 0.f, 1.f) * 255); };
    return fmt::format("#{:02X}{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
}

// Instantiated explicitly, so that code which sees only the template's declaration can link to
// these.
template const ValueType& ValueTypeOf<bool>();
template const ValueType& ValueTypeOf<int>();
template const ValueType& ValueTypeOf<std::int64_t>();
template const ValueType& ValueTypeOf<float>();
template const ValueType& ValueTypeOf<double>();
template const ValueType& ValueTypeOf<std::string>();
template const ValueType& ValueTypeOf<Sprite>();
template const ValueType& ValueTypeOf<Color>();
template const ValueType& ValueTypeOf<TimeSpan>();
template const ValueType& ValueTypeOf<DateTime>();
template const ValueType& ValueTypeOf<glm::vec2>();
template const ValueType& ValueTypeOf<glm::vec3>();
template const ValueType& ValueTypeOf<glm::ivec2>();
template const ValueType& ValueTypeOf<std::vector<int>>();
template const ValueType& ValueTypeOf<std::vector<float>>();
template const ValueType& ValueTypeOf<std::vector<std::string>>();
