/*
 * Checks the type descriptions that DESCRIBE and REGISTER_TYPE make: members reached by name, JSON
 * written and read through them, and the messages for mistakes. Cat carries most of the cases: a
 * described base and an undescribed one, an enum, a list, a map, a static field and a property.
 * Purr is a record that is saved through a pointer to its base.
 */
#include "engine/core/StateRecord.h"
#include "engine/core/Types.h"

#include <gtest/gtest.h>

namespace TypesTests
{
enum class Mood
{
    Calm,
    Angry
};
DESCRIBE_ENUM(Mood, Calm, Angry)

struct Amount
{
    std::string what;
    int count = 0;
    DESCRIBE(Amount, (), (what, count))
};

class Animal : public Described
{
public:
    int legs = 4;
    int Legs() const { return legs; }
    DESCRIBE(Animal, (), (legs, Legs))
};

// Stands before Animal among the bases of Cat, so the Animal part doesn't begin at the Cat's own
// address, and reaching legs by name needs the pointer to be shifted.
struct Padding
{
    virtual ~Padding() = default;
    int padding = 7;
};

class Cat : public Padding, public Animal
{
public:
    Mood mood = Mood::Calm;
    float weight = 4.5f;
    std::vector<Amount> eaten;
    OrderedMap<std::int64_t, Amount> stored;
    static inline int count = 9;
    // Not described itself: by name it is reached as the property Volume, which is read through
    // Volume() and written through SetVolume().
    int volume = 0;

    int Volume() const { return volume; }
    void SetVolume(int value) { volume = value; }
    void Feed(std::string what) { eaten.push_back({what, 1}); }
    void Sleep() { mood = Mood::Calm; }

    DESCRIBE(Cat, (Animal), (mood, weight, eaten, stored, count, Volume, SetVolume, Feed, Sleep))
};

struct Purr : StateRecord
{
    int length = 0;
    DESCRIBE(Purr, (StateRecord), (length))
};
}
REGISTER_TYPE(TypesTests::Amount)
REGISTER_TYPE(TypesTests::Animal)
REGISTER_TYPE(TypesTests::Cat)
REGISTER_TYPE(TypesTests::Purr)
using namespace TypesTests;

TEST(Types, TwoClassesOfOneNameEndTheStart)
{
    const auto registerAnother = [] { TypeInfo::Register(typeid(int), "TypesTests::Cat", nullptr, "Other.cpp"); };
    // Runs in a child process, since registering a second class of that name ends the program with
    // code 1.
    EXPECT_EXIT(registerAnother(), testing::ExitedWithCode(1),
                "Two classes are called TypesTests.Cat: one in .*TypesTests.cpp, the other in Other.cpp");
}

TEST(Types, MembersAreReachedByName)
{
    Cat cat;
    const TypeInfo& type = *TypeInfo::Find("TypesTests.Cat");
    const auto get = [&](const char* name, Member::Kind kind, bool isStatic = false)
    { return type.Get(*type.FindMember(name, kind, isStatic), &cat); };
    cat.legs = 3;
    EXPECT_EQ(get("legs", Member::Kind::Field).As<int>(), 3);
    EXPECT_EQ(get("Legs", Member::Kind::Property).As<int>(), 3);
    EXPECT_EQ(get("count", Member::Kind::Field, true).As<int>(), 9);
    // An int isn't converted to float or bool on the way out; the type asked for has to match.
    EXPECT_THROW(get("legs", Member::Kind::Field).As<float>(), TypeError);
    EXPECT_THROW(get("legs", Member::Kind::Field).As<bool>(), TypeError);

    type.Set(*type.FindMember("Volume", Member::Kind::Property), &cat, 11);
    EXPECT_EQ(cat.volume, 11);
    // There is no SetLegs, so Legs can be read but not set.
    EXPECT_THROW(type.Set(*type.FindMember("Legs", Member::Kind::Property), &cat, 1), TypeError);

    CallByName(cat, "Feed", std::string("Fish"));
    EXPECT_EQ(cat.eaten.at(0).what, "Fish");
    EXPECT_THROW(CallByName(cat, "Bark"), std::logic_error);
}

TEST(Types, JsonKeepsEverythingAndItsOrder)
{
    Cat cat;
    cat.mood = Mood::Angry;
    cat.stored[30] = {"Fish", 2};
    cat.stored[4] = {"Milk", 1};
    const Json json = ToJson(cat);
    // The fields of the base come first, 30 stays before 4 because it was inserted first, and the
    // static count and the property Volume are left out.
    EXPECT_EQ(json.dump(), R"({"legs":4,"mood":"Angry","weight":4.5,"eaten":[],)"
                           R"("stored":{"30":{"what":"Fish","count":2},"4":{"what":"Milk","count":1}}})");
    const Cat back = FromJson<Cat>(json);
    EXPECT_EQ(back.mood, Mood::Angry);
    EXPECT_EQ(back.stored.begin()->first, 30);
    EXPECT_EQ(back.stored.Get(4)->what, "Milk");
}

TEST(Types, MistakesInContentSpeak)
{
    const auto mistake = [](const char* text) -> std::string
    {
        JsonReader reader(JsonReader::Rules::Content, "Cat.json");
        Cat cat;
        try
        {
            ReadJson(Json::parse(text), cat, reader);
        }
        catch (const JsonError& error)
        {
            return error.what();
        }
        return "";
    };
    EXPECT_EQ(mistake(R"({"legs": 4, "weight": 5})"), "");
    EXPECT_EQ(mistake(R"({"leggs": 4})"), "Cat.json: Cat has no field 'leggs'; it has: legs mood weight eaten stored");
    // Places in a list count from 0, so eaten.0.count is the count of the first Amount.
    EXPECT_EQ(mistake(R"({"eaten": [{"what": "Fish", "count": 1.5}]})"),
              "Cat.json: eaten.0.count: 1.5 is no whole number that fits here");
    EXPECT_EQ(mistake(R"({"mood": "Bored"})"), "Cat.json: mood: there is no value named Bored; there are: Calm Angry");
}

TEST(Types, SavedRecordsKeepTheirType)
{
    auto purr = std::make_shared<Purr>();
    purr->length = 3;
    OrderedMap<std::string, std::shared_ptr<StateRecord>> records;
    records["a"] = purr;
    Json json = ToJson(records);
    // No type is called Gone, so this record can't be made; its JSON has to come through reading
    // and writing unchanged.
    json["b"] = Json::parse(R"({"$type": "Gone", "x": [1, 2]})");

    const auto back = FromJson<decltype(records)>(json, JsonReader::Rules::Save);
    EXPECT_EQ(dynamic_cast<Purr&>(**back.Get("a")).length, 3);
    EXPECT_EQ(ToJson(back), json);
}
