/*
 * Null-tolerant access to FlatBuffers fields, where an absent string or vector is a null pointer.
 */
#pragma once

// How the records read their fields. Only the records' own sources include this.

#include "parameters_generated.h"

#include <string>

namespace PryxParameters
{
inline std::string Text(const flatbuffers::String* text)
{
    return text ? text->str() : std::string();
}

template<class List>
int Length(const List* list)
{
    return list ? int(list->size()) : 0;
}

inline std::string Entry(const flatbuffers::Vector<flatbuffers::Offset<flatbuffers::String>>* list, int index)
{
    // Length is 0 for a null list, so the bounds test also keeps Get from being called on null.
    return index >= 0 && index < Length(list) ? Text(list->Get(unsigned(index))) : std::string();
}

template<class Number>
Number Entry(const flatbuffers::Vector<Number>* list, int index)
{
    return index >= 0 && index < Length(list) ? list->Get(unsigned(index)) : Number();
}
}
