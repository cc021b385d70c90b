/*
 * Feeds short JSON and XML texts to the unmarshallers and checks the values, paths and failures
 * that come out. A context steps through the tokens and knows its depth and path; a reader's
 * static Unmarshall takes its value from the context. Readers nest as template arguments, so a
 * dictionary of lists of numbers is put together from three of them, and the same readers serve
 * both formats.
 */
#include "backend/sdk/SdkTest.h"
#include "backend/sdk/runtime/Failures.h"
#include "backend/sdk/transform/CollectionUnmarshallers.h"

namespace Morvo
{
using namespace std::chrono_literals;
using testing::ElementsAre;

namespace
{
template<class Reader>
auto FromJsonText(std::string text)
{
    JsonUnmarshallerContext context(GenerateMemoryStreamFromString(std::move(text)), false, nullptr);
    return Reader::Unmarshall(context);
}
}

TEST_F(SdkTest, ThePathFollowsTheTokens)
{
    JsonUnmarshallerContext context(
        GenerateMemoryStreamFromString(R"({"results":[{"result":"x"}],"myResult":1,"RESULT":2})"), false, nullptr);
    EXPECT_TRUE(context.Peek() == '{' && context.IsStartOfDocument());
    std::vector<std::string> places;
    // Notes depth and path after each token, with "!" where "result" matches at depth 1. Case
    // doesn't matter, but the whole name and the depth do: "RESULT" matches, while "myResult" and
    // the "result" at depth 3 don't. An array adds an empty step to the path.
    while (context.Read())
        places.push_back(fmt::format("{} {}{}", context.CurrentDepth(), context.CurrentPath(),
                                     context.TestExpression("result", 1) ? "!" : ""));
    EXPECT_THAT(places,
                ElementsAre("1 /", "1 /results", "2 /results/", "3 /results//", "3 /results//result", "3 /results//",
                            "2 /results/", "1 /", "1 /myResult", "1 /", "1 /RESULT!", "1 /", "0 "));
    EXPECT_FALSE(context.IsStartOfDocument());
    // No token is left after the end, so nothing follows the colon.
    EXPECT_EQ(FailureOf([&] { context.ReadText(); }), "We expected a VALUE token but got: ");
}

TEST_F(SdkTest, ValuesAreReadAsTheKindThatIsAskedFor)
{
    // Numbers keep their digits when read as text: the largest unsigned 64-bit value must not be
    // rounded on its way through a double.
    EXPECT_THAT(
        FromJsonText<ListUnmarshaller<StringUnmarshaller>>(R"([true, 18446744073709551615, 0.1, null, "\u00e9"])"),
        ElementsAre("True", "18446744073709551615", "0.1", std::nullopt, "é"));
    EXPECT_THAT(FromJsonText<ListUnmarshaller<IntUnmarshaller>>(R"([-1, "2", 3.0, null])"), ElementsAre(-1, 2, 3, 0));
    // A number counts seconds since 1970, and its fraction is kept: .25 gives 250 ms. Null becomes
    // the earliest instant.
    EXPECT_THAT(
        FromJsonText<ListUnmarshaller<DateTimeUnmarshaller>>(R"([1709622000.25, "2024-03-05T07:00:00Z", null])"),
        ElementsAre(now.load() + 250ms, now.load(), earliestInstant));
    EXPECT_EQ(FromJsonText<DateTimeEpochLongMillisecondsUnmarshaller>("1709622000001"), now.load() + 1ms);
    EXPECT_EQ(FromJsonText<MemoryStreamUnmarshaller>(R"("Zm9v")")->Bytes(), "foo");
    EXPECT_EQ(FromJsonText<DecimalUnmarshaller>(R"("0.5")"), 0.5);
    EXPECT_TRUE(FromJsonText<BoolUnmarshaller>(R"("TRUE")"));
    EXPECT_EQ(FromJsonText<ResponseMetadataUnmarshaller>(R"({"ResponseMetadata":{"RequestId":"r1"}})").requestId, "r1");

    // 256 is one more than a byte holds. 1.5 is refused as an integer, whereas 3.0 above passed
    // because nothing is lost.
    EXPECT_THROW(FromJsonText<ByteUnmarshaller>("256"), FormatException);
    EXPECT_THROW(FromJsonText<IntUnmarshaller>("1.5"), FormatException);
    EXPECT_THROW(FromJsonText<DateTimeUnmarshaller>("1e300"), MorvoDateTimeUnmarshallingException);
    EXPECT_EQ(FailureOf([] { FromJsonText<StringUnmarshaller>("[]"); }),
              "We expected a VALUE token but got: ArrayStart");
}

TEST_F(SdkTest, CollectionsKnowWhetherTheyWereThere)
{
    using Lists = DictionaryUnmarshaller<StringUnmarshaller, ListUnmarshaller<IntUnmarshaller>>;
    const auto lists = FromJsonText<Lists>(R"({"full":[1,2],"empty":[],"null":null})");
    EXPECT_THAT(lists.at("full"), ElementsAre(1, 2));
    // An empty list counts as set and null does not, so callers can tell the two apart.
    EXPECT_TRUE(lists.at("empty").IsSet());
    EXPECT_FALSE(lists.at("null").IsSet());
    EXPECT_THROW(FromJsonText<Lists>(R"({"a":[],"a":[]})"), ArgumentException);
    // In turn: cut off inside the list, cut off after it, an object in place of a list, and a list
    // in place of the dictionary.
    for (const char* damaged : {R"({"a":[1,)", R"({"a":[1])", R"({"a":{}})", "[]"})
        EXPECT_THROW(FromJsonText<Lists>(damaged), InvalidDataException) << damaged;
}

TEST_F(SdkTest, XmlIsReadByTheSameReaders)
{
    XmlUnmarshallerContext context(
        GenerateMemoryStreamFromString(R"(<?xml version="1.0"?><!DOCTYPE r SYSTEM "r.dtd"><r id="7"><!-- none -->
        <list><member>1</member><member>2</member></list>
        <map><entry><key>a</key><value><![CDATA[<b>]]></value></entry><entry><name>c</name><value/></entry></map>
        <other><member>3</member></other></r>)"),
        false, nullptr);
    // Sums 7 from the id attribute, 1 for the list and 1 for the map. The list inside "other" must
    // match neither path, or the sum would be more than 9.
    int found = 0;
    while (context.Read())
        if (context.TestExpression("@id", 1))
            found += IntUnmarshaller::Unmarshall(context);
        else if (context.IsStartElement() && context.TestExpression("r/list", 1) && ++found)
            EXPECT_THAT(ListUnmarshaller<IntUnmarshaller>::Unmarshall(context), ElementsAre(1, 2));
        else if (context.IsStartElement() && context.TestExpression("map", 2) && ++found)
        {
            using Texts = DictionaryUnmarshaller<StringUnmarshaller, StringUnmarshaller>;
            // The second entry names its key "name" instead of "key" and is read all the same.
            // CDATA is taken literally, and an empty element gives an empty text, not a missing
            // one.
            EXPECT_THAT(Texts::Unmarshall(context), ElementsAre(testing::Pair("a", "<b>"), testing::Pair("c", "")));
        }
    EXPECT_EQ(found, 9);
}
}
