/*
 * Gives each Referable a Life record that outlives it. Records are reused through a free list, and
 * a Ref holds good only while its noted generation equals the record's.
 */
#include "engine/core/Ref.h"

#include <deque>
#include <stdexcept>

Referable::Life* Referable::TakeLife()
{
    static auto* const lives = new std::deque<Life>; // for good: some objects end after main
    if (!freeLives)
        return &lives->emplace_back();
    Life* life = freeLives;
    freeLives = life->next;
    return life;
}

Referable::Referable() : _life(TakeLife())
{
    static std::uint32_t made = 0;
    _life->number = ++made;
}

Referable::~Referable()
{
    ForgetReferences();
    // The generation isn't reset, so references to the former object stay void after reuse.
    _life->next = freeLives;
    freeLives = _life;
}

void Referable::ForgetReferences()
{
    ++_life->generation;
}

void FailForMissingObject()
{
    throw std::logic_error("A reference was used whose object is missing or destroyed");
}
