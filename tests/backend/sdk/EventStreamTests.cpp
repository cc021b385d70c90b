#include "backend/LoopbackServer.h"
#include "backend/sdk/RawClient.h"
#include "backend/sdk/SdkTest.h"
#include "backend/sdk/transform/PaginatedResource.h"
#include "backend/sdk/transform/PaginatedResponse.h"
#include "backend/sdk/transform/events/BigEndian.h"
#include "backend/sdk/transform/events/EnumerableEventStream.h"

#include <boost/uuid/string_generator.hpp>

namespace Morvo
{
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

namespace
{
struct OvenEvent : IEventStreamEvent
{
    std::string text;
};
struct OvenDone : OvenEvent, IEventStreamTerminalEvent
{
};
struct OvenFailure : EventStreamException
{
    using EventStreamException::EventStreamException;
};
using OvenStream = EnumerableEventStream<OvenEvent, OvenFailure>;

class SdkEventStream : public SdkTest
{
protected:
    static EventStreamMappings<OvenEvent> Mappings()
    {
        const auto saying = [](std::string prefix)
        {
            return [prefix](const EventStreamMessage& message)
            {
                const auto event = std::make_shared<OvenEvent>();
                event->text = prefix + message.Payload();
                return event;
            };
        };
        return {{{"Baked", saying("")},
                 {"===UNKNOWN===", saying("?")},
                 {"Done", [](auto&) { return std::make_shared<OvenDone>(); }}},
                {{"Burnt", [](auto& message) { return std::make_exception_ptr(OvenFailure(message.Payload())); }}}};
    }

    static std::string Message(std::string type, const std::string& name, std::string payload = {})
    {
        return EventStreamMessage({{":message-type", type}, {":" + type + "-type", name}}, payload).ToByteArray();
    }

    /// With right checksums, whatever the lengths say.
    static std::string Framed(std::uint32_t total, std::uint32_t headers, const std::string& rest)
    {
        std::string bytes;
        BigEndian::Append(bytes, total);
        BigEndian::Append(bytes, headers);
        BigEndian::Append(bytes, ComputeCrc32(bytes));
        bytes += rest;
        BigEndian::Append(bytes, ComputeCrc32(bytes));
        return bytes;
    }

    /// The events' texts, and then the failure's.
    static std::string Enumerate(std::shared_ptr<Stream> body, std::size_t bufferSize = 8192)
    {
        OvenStream stream(std::move(body), Mappings());
        stream.bufferSize = bufferSize;
        std::string told;
        try
        {
            while (const auto event = stream.Next())
                told += event->text + ";";
        }
        catch (const OvenFailure& failure)
        {
            told += InnerOf(failure) ? FailureText(*InnerOf(failure)) : failure.what();
        }
        return told;
    }
};
}

TEST_F(SdkEventStream, EveryKindOfHeaderHasItsBytes)
{
    const std::string bytes = HexStringToBytes(
        "000000610000004dc91dbcb9017400016601016202fe017303fffe01690400011170016c05fffffffffffffffb017206000200ff017807"
        "0002686901770800000000000005dc017509030201000504070608090a0b0c0d0e0f736f75709e344816");
    const EventStreamMessage message({{"t", true},
                                      {"f", false},
                                      {"b", std::uint8_t(254)},
                                      {"s", std::int16_t(-2)},
                                      {"i", 70000},
                                      {"l", std::int64_t(-5)},
                                      {"r", EventStreamHeader::ByteBuf{0, 255}},
                                      {"x", "hi"},
                                      {"w", epochStart + std::chrono::milliseconds(1500)},
                                      {"u", boost::uuids::string_generator()("00010203-0405-0607-0809-0a0b0c0d0e0f")}},
                                     "soup");
    EXPECT_EQ(message.ToByteArray(), bytes);
    EXPECT_TRUE(EventStreamMessage::FromBuffer(bytes) == message);
    EXPECT_THROW(message.Header("x")->As<std::int32_t>(), InvalidCastException);
    EXPECT_THROW(EventStreamMessage({{std::string(256, 'n'), true}}, "").ToByteArray(), EventStreamValidationException);
}

TEST_F(SdkEventStream, PiecesOfAnySizeGiveTheSameEventsUpToTheTerminalOne)
{
    const std::string body = Message("event", "Baked", "pie") + Message("event", "New", "tart") +
                             Message("event", "Done") + Message("event", "Baked", "late");
    for (const std::size_t size : {1, 5, 12, 8192})
        EXPECT_EQ(Enumerate(std::make_shared<MemoryStream>(body), size), "pie;?tart;;");
}

TEST_F(SdkEventStream, WhatIsWrongIsATypedFailureAfterTheEventsBeforeIt)
{
    const std::string good = Message("event", "Baked", "pie");
    const auto flipped = [&](std::size_t at)
    {
        std::string bytes = good;
        bytes[at] ^= 1;
        return bytes;
    };
    const auto with = [](std::vector<EventStreamHeader> headers)
    { return EventStreamMessage(headers, "").ToByteArray(); };
    const std::pair<std::string, std::string> cases[] = {
        {flipped(2), "ChecksumFailureException: Message Prelude Checksum failure. Expected"},
        {flipped(good.size() - 5), "ChecksumFailureException: Message Checksum failure. Expected"},
        {good.substr(0, 20), "ParseException: The stream ended in the middle"},
        {Framed(15, 0, ""), "ParseException: A message can't have 15 bytes"},
        {Framed(0x7FFFFFFF, 0, ""), "ParseException: A message can't have"},
        {Framed(16, 0xFFFFFFF8, ""), "ParseException: A message can't have"},
        {Framed(19, 3, "\1a\12"), "ParseException: Header Type: 10 is an unknown type."},
        {Framed(20, 3, "\1a\2x"), "ParseException: A field reaches beyond"},
        {Framed(22, 6, "\1a\1\1a\1"), "ParseException: The header a comes twice"},
        {Framed(27, 11, "\1a\10\177aaaaaaa"), "is no date"},
        {with({}), "ValidationException: Message type missing from event stream message."},
        {with({{":message-type", "event"}}), "ValidationException: Event Type not defined for event."},
        {with({{":message-type", "error"}, {":error-code", 7}, {":error-message", "cold"}}),
         "ErrorCodeException: cold"},
        {Message("gossip", "x"), "UnknownEventStreamMessageTypeException"},
        {Message("exception", "Soggy"), "UnknownEventStreamException: Soggy"},
        {Message("exception", "Burnt", "too hot"), "pie;too hot"},
    };
    for (const auto& [bytes, failure] : cases)
        EXPECT_THAT(Enumerate(std::make_shared<MemoryStream>(good + bytes)),
                    AllOf(testing::StartsWith("pie;"), HasSubstr(failure)));

    EventStreamDecoder decoder([](auto&) {});
    EXPECT_THROW(decoder.ProcessData(flipped(2)), EventStreamChecksumFailureException);
    EXPECT_THROW(decoder.ProcessData(good), EventStreamDecoderIllegalStateException);
}

TEST_F(SdkEventStream, AServersEventsArePushedUntilItsConnectionBreaks)
{
    const std::string large(100'000, 'x');
    const std::string body =
        Message("event", "Baked", "pie") + Message("event", "Baked", large) + Message("event", "Baked", large);
    LoopbackServer server([&](auto&) { return Reply{.body = body, .cutAfter = 190'000}; });
    std::vector<std::size_t> sizes;
    std::promise<std::string> failed;
    OvenStream stream(RawClient(RawClient::ConfigFor(server.Url())).Send([](auto&) {}), Mappings());
    stream.eventReceived.Add([&](auto& event) { sizes.push_back(event->text.size()); });
    stream.exceptionReceived.Add([&](auto& failure) { failed.set_value(FailureText(failure)); });
    stream.StartProcessing();
    stream.StartProcessing();
    EXPECT_THAT(FailureOf<InvalidOperationException>([&] { stream.Next(); }), HasSubstr("mutually exclusive"));
    EXPECT_THAT(failed.get_future().get(), HasSubstr("Error. <- "));
    EXPECT_THAT(sizes, ElementsAre(3, 100'000));
    EXPECT_FALSE(stream.IsProcessing());
}

TEST_F(SdkEventStream, ASilentServerHoldsUpNobodyWhoDisposesOrCancels)
{
    const std::string body = Message("event", "Baked", "pie") + Message("event", "Baked", std::string(1000, 'x'));
    LoopbackServer server([&](auto&) { return Reply{.body = body, .cutAfter = 500, .fallsSilent = true}; });
    ClientConfig config = RawClient::ConfigFor(server.Url());
    config.maxConnectionsPerServer = 1; // each stream must give the line back, fit for the next
    const RawClient client(config);

    std::vector<std::unique_ptr<OvenStream>> disposed;
    for (const bool byItsHandler : {false, true})
    {
        OvenStream& stream =
            *disposed.emplace_back(std::make_unique<OvenStream>(client.Send([](auto&) {}), Mappings()));
        const auto heard = std::make_shared<std::promise<void>>();
        stream.eventReceived.Add(
            [&stream, heard, byItsHandler](auto&)
            {
                if (byItsHandler)
                    stream.Dispose();
                heard->set_value();
            });
        stream.exceptionReceived.Add([](auto&) { ADD_FAILURE() << "the end was wanted"; });
        stream.StartProcessing();
        heard->get_future().wait();
        if (!byItsHandler)
            stream.Dispose();
    }

    std::stop_source call;
    OvenStream stream(client.Send([](auto&) {}, call.get_token()), Mappings());
    EXPECT_EQ(stream.Next()->text, "pie");
    const std::jthread canceller([&] { call.request_stop(); });
    EXPECT_EQ(FailureOf<OvenFailure>([&] { stream.Next(); }), "Error.");
}

TEST(SdkPagination, PagesAreFetchedOnceEachAndEmptyOnesPassed)
{
    std::string asked, items;
    const PaginatedResource<char> list(
        [&](const std::optional<std::string>& token) -> Marker<char>
        {
            asked += token.value_or("-");
            return !token ? Marker<char>{{'a', 'b'}, "t"} : token == "t" ? Marker<char>{{}, "u"} : Marker<char>{{'c'}};
        });
    auto enumerator = list.GetEnumerator();
    EXPECT_THROW(enumerator.Current(), InvalidOperationException);
    while (enumerator.MoveNext())
        items += enumerator.Current();
    EXPECT_FALSE(enumerator.MoveNext());
    EXPECT_EQ(asked, "-tu");
    enumerator.Reset();
    EXPECT_TRUE(enumerator.MoveNext());
    for (const char item : list)
        items += item;
    EXPECT_EQ(items, "abcabc");
}

TEST(SdkPagination, ItemsOfAServicesPagesComeInOrderUntilTheyAreCancelled)
{
    struct Pages : IPaginator<std::string>
    {
        AsyncEnumerator<std::string> PaginateAsync(std::stop_token) override
        {
            return [page = 0]() mutable
            {
                const std::optional<std::string> pages[] = {"ab", "", "c", {}};
                return std::async([next = pages[page++]] { return next; });
            };
        }
    };
    EXPECT_EQ(PaginatedResponse<std::string>{std::make_shared<Pages>()}.GetAsyncEnumerator()().get(), "ab");
    const PaginatedResultKeyResponse<std::string, char> letters{std::make_shared<Pages>(), [](auto& page)
                                                                { return std::vector(page.begin(), page.end()); }};
    std::string items;
    for (const auto next = letters.GetAsyncEnumerator(); const auto item = next().get();)
        items += *item;
    EXPECT_EQ(items, "abc");

    std::stop_source cancel;
    const auto next = letters.GetAsyncEnumerator(cancel.get_token());
    EXPECT_EQ(next().get(), 'a');
    cancel.request_stop();
    EXPECT_THROW(next().get(), OperationCanceledException);
}
}
