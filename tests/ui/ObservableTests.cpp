/*
 * Checks which properties a change notice covers, and that a lazy object listens to its own
 * sources just as long as somebody listens to it.
 */
#include "ui/binding/ObservableObjectBase.h"

#include <gtest/gtest.h>

TEST(Observable, ANoticeCoversWhatItNames)
{
    using Names = std::vector<std::string_view>;
    // The notices below point to these lists, so they must outlive the table.
    const Names none, empty{""}, two{"Value", "ValueIsNotNull"};
    struct
    {
        PropertyChangedEventArgs notice;
        bool coversValue, coversOther;
    } const cases[] = {{{"", nullptr}, true, true},
                       {{"Value", nullptr}, true, false},
                       {{"", &none}, true, true},
                       {{"", &empty}, true, true},
                       {{"", &two}, true, false}};
    for (const auto& [notice, coversValue, coversOther] : cases)
    {
        EXPECT_EQ(notice.MatchesProperty("Value"), coversValue);
        EXPECT_EQ(notice.MatchesProperty("ManualTarget"), coversOther);
    }
}

namespace
{
struct Lazy : LazySubscribingObservableObject
{
    std::string told;
    void Subscribe() override { told += "+"; }
    void Unsubscribe() override { told += "-"; }
};
}

TEST(Observable, ALazyObjectListensOnlyWhileItIsHeard)
{
    Subscription outliving;
    Lazy lazy;
    {
        const Subscription first = lazy.AddPropertyChanged([](auto&, auto&) {});
        const Subscription second = lazy.AddPropertyChanged([](auto&, auto&) {});
        // Two listeners, but one Subscribe: only the first causes it, and only the end of the last
        // brings the Unsubscribe.
        EXPECT_EQ(lazy.told, "+");
    }
    EXPECT_EQ(lazy.told, "+-");
    {
        Lazy gone;
        outliving = gone.AddPropertyChanged([](auto&, auto&) {});
    }
    // The object is already destroyed here, so ending the subscription must not touch it.
    outliving.End();
}
