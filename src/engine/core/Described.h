#pragma once

#include <boost/describe/enum.hpp>

/// The base of every object that others reach by the names of its members: components, assets, view models,
/// saved records.
class Described
{
public:
    virtual ~Described() = default;

protected:
    Described() = default;
    Described(const Described&) = default;
    Described& operator=(const Described&) = default;
};

/// Names a class's members once, inside the class: for content, bindings, saves and hooks.
///
///     DESCRIBE(Storable, (ItemComponent), (enableScaling, collectMessage, DidTapItemUi))
///
/// Fields are read and written. A const function without parameters is a property; `SetX(value)` beside `X()`
/// makes it writable. Other functions with no or one parameter are operations, called by name.
/// The class's source file also says REGISTER_TYPE(Storable), at global scope.
#define DESCRIBE(Class, Bases, Members)                                                                                \
    template<class Table>                                                                                              \
    friend void NameMembers(Class**, Table& table)                                                                     \
    {                                                                                                                  \
        table.template AddBases<DESCRIBE_LIST Bases>();                                                                \
        DESCRIBE_64(DESCRIBE_EACH_OF(Class, DESCRIBE_LIST Members))                                                    \
    }

/// A class with a DESCRIBE line of its own.
template<class T>
concept DescribedClass = requires(T** type, int table)
{
    NameMembers(type, table);
};

/// Names the values of an enumeration, in the namespace in which it stands.
#define DESCRIBE_ENUM(Enumeration, ...) BOOST_DESCRIBE_ENUM(Enumeration, __VA_ARGS__)

/// The same for an enumeration inside a class.
#define DESCRIBE_NESTED_ENUM(Enumeration, ...) BOOST_DESCRIBE_NESTED_ENUM(Enumeration, __VA_ARGS__)

// DESCRIBE is a template so that only the source that registers a class pays for its members. These walk their list.
#define DESCRIBE_LIST(...) __VA_ARGS__
#define DESCRIBE_EACH_OF(Class, ...) __VA_OPT__(DESCRIBE_EACH(Class, __VA_ARGS__))
#define DESCRIBE_EACH(Class, member, ...)                                                                              \
    table.template Add<&Class::member>(#member);                                                                       \
    __VA_OPT__(DESCRIBE_AGAIN DESCRIBE_LATER(Class, __VA_ARGS__))
#define DESCRIBE_AGAIN() DESCRIBE_EACH
#define DESCRIBE_LATER(...) ()(__VA_ARGS__)
#define DESCRIBE_4(...) DESCRIBE_LIST(DESCRIBE_LIST(DESCRIBE_LIST(DESCRIBE_LIST(__VA_ARGS__))))
#define DESCRIBE_16(...) DESCRIBE_4(DESCRIBE_4(DESCRIBE_4(DESCRIBE_4(__VA_ARGS__))))
#define DESCRIBE_64(...) DESCRIBE_16(DESCRIBE_16(DESCRIBE_16(DESCRIBE_16(__VA_ARGS__))))
