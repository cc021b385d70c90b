#pragma once

#include <boost/describe/class.hpp>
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
#define DESCRIBE(Class, Bases, Members) BOOST_DESCRIBE_CLASS(Class, Bases, Members, (), ())

/// Names the values of an enumeration, in the namespace in which it stands.
#define DESCRIBE_ENUM(Enumeration, ...) BOOST_DESCRIBE_ENUM(Enumeration, __VA_ARGS__)

/// The same for an enumeration inside a class.
#define DESCRIBE_NESTED_ENUM(Enumeration, ...) BOOST_DESCRIBE_NESTED_ENUM(Enumeration, __VA_ARGS__)
