#pragma once

#include "engine/core/Described.h"

#include <cstdint>
#include <type_traits>

/// What a Ref can point to: scene objects, components and data assets.
class Referable : public Described
{
public:
    Referable();
    ~Referable() override;
    Referable(const Referable&) = delete;
    Referable& operator=(const Referable&) = delete;

    /// Tells objects of one name apart in a log. No two have the same.
    std::uint32_t InstanceNumber() const { return _life->number; }

protected:
    /// From now on every reference to this object reads as none. Its memory may live on until the frame ends.
    void ForgetReferences();

private:
    template<class T>
    friend class Ref;

    /// Outlives its object: a reference compares generations instead of touching freed memory.
    struct Life
    {
        std::uint32_t generation = 0;
        std::uint32_t number = 0;
        Life* next = nullptr;
    };

    static Life* TakeLife();
    static inline Life* freeLives = nullptr;

    Life* _life;
};

[[noreturn]] void FailForMissingObject();

/// A reference that reads as none once its object is destroyed. Main thread only.
template<class T>
class Ref
{
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object)
    {
        if (object)
            Follow(object);
    }
    template<class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}

    T* Get() const { return _life && _life->generation == _generation ? _object : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const { return &**this; }
    T& operator*() const
    {
        T* object = Get();
        if (!object)
            FailForMissingObject();
        return *object;
    }

private:
    void Follow(T* object)
    {
        const Referable* referable;
        if constexpr (std::is_base_of_v<Referable, T>)
            referable = object;
        else
            referable = dynamic_cast<const Referable*>(object);
        if (!referable)
            FailForMissingObject();
        _object = object;
        _life = referable->_life;
        _generation = _life->generation;
    }

    T* _object = nullptr;
    const Referable::Life* _life = nullptr;
    std::uint32_t _generation = 0;
};
