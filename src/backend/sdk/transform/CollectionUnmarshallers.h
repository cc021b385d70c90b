#pragma once

#include "backend/sdk/transform/SimpleTypeUnmarshallers.h"

#include <map>
#include <vector>

namespace Morvo
{
/// A collection that remembers whether an answer had it, so that an empty one can be sent back as empty. One that a
/// model makes for itself, or that was null, counts only once it holds something.
template<class Collection>
struct AlwaysSend : Collection
{
    bool wasPresent = false;

    bool IsSet() const { return wasPresent || !this->empty(); }
};

template<class Item>
using AlwaysSendList = AlwaysSend<std::vector<Item>>;
template<class Key, class Item>
using AlwaysSendDictionary = AlwaysSend<std::map<Key, Item>>;

template<class Unmarshaller, class Context>
using UnmarshalledBy = decltype(Unmarshaller::Unmarshall(std::declval<Context&>()));

/// An array, or the "member" elements within the current element.
template<class ItemUnmarshaller>
struct ListUnmarshaller
{
    template<std::same_as<JsonUnmarshallerContext> Context>
    static auto Unmarshall(Context& context)
    {
        AlwaysSendList<UnmarshalledBy<ItemUnmarshaller, Context>> list;
        list.wasPresent = context.ReadStart(JsonToken::ArrayStart);
        if (!list.wasPresent)
            return list;
        while (!context.Peek(JsonToken::ArrayEnd))
            list.push_back(ItemUnmarshaller::Unmarshall(context));
        context.Read();
        return list;
    }

    template<std::same_as<XmlUnmarshallerContext> Context>
    static auto Unmarshall(Context& context)
    {
        AlwaysSendList<UnmarshalledBy<ItemUnmarshaller, Context>> list;
        list.wasPresent = true;
        for (const int depth = context.CurrentDepth(); context.ReadAtDepth(depth);)
            if (context.IsStartElement() && context.TestExpression("member", depth + 1))
                list.push_back(ItemUnmarshaller::Unmarshall(context));
        return list;
    }
};

/// A name and its value, or an element with "key" (or "name") and "value" in it.
template<class KeyUnmarshaller, class ValueUnmarshaller>
struct KeyValueUnmarshaller
{
    template<class Context>
    using Pair = std::pair<UnmarshalledBy<KeyUnmarshaller, Context>, UnmarshalledBy<ValueUnmarshaller, Context>>;

    template<std::same_as<JsonUnmarshallerContext> Context>
    static Pair<Context> Unmarshall(Context& context)
    {
        auto key = KeyUnmarshaller::Unmarshall(context);
        return {std::move(key), ValueUnmarshaller::Unmarshall(context)};
    }

    template<std::same_as<XmlUnmarshallerContext> Context>
    static Pair<Context> Unmarshall(Context& context)
    {
        Pair<Context> pair;
        for (const int depth = context.CurrentDepth(); context.ReadAtDepth(depth);)
            if (!context.IsStartElement())
                continue;
            else if (context.TestExpression("key", depth + 1) || context.TestExpression("name", depth + 1))
                pair.first = KeyUnmarshaller::Unmarshall(context);
            else if (context.TestExpression("value", depth + 1))
                pair.second = ValueUnmarshaller::Unmarshall(context);
        return pair;
    }
};

/// An object, or the pairs within the current element. A key that comes twice is an ArgumentException.
template<class KeyUnmarshaller, class ValueUnmarshaller>
struct DictionaryUnmarshaller
{
    template<class Context>
    static auto Unmarshall(Context& context)
    {
        AlwaysSendDictionary<UnmarshalledBy<KeyUnmarshaller, Context>, UnmarshalledBy<ValueUnmarshaller, Context>>
            dictionary;
        const auto readPair = [&]
        {
            if (!dictionary.insert(KeyValueUnmarshaller<KeyUnmarshaller, ValueUnmarshaller>::Unmarshall(context))
                     .second)
                throw ArgumentException("An item with the same key has already been added.", "key");
        };
        if constexpr (std::is_same_v<Context, JsonUnmarshallerContext>)
        {
            if (!context.ReadStart(JsonToken::ObjectStart))
                return dictionary;
            while (!context.Peek(JsonToken::ObjectEnd))
                readPair();
            context.Read();
        }
        else
            for (const int depth = context.CurrentDepth(); context.ReadAtDepth(depth);)
                if (context.IsStartElement())
                    readPair();
        dictionary.wasPresent = true;
        return dictionary;
    }
};
}
