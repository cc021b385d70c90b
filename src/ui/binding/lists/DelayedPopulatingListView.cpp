/*
 * Reveals the entries of a collection one by one. OnStart empties the container and, with
 * autoPopulate, runs Fill, which pauses after each entry and spacer and raises onEnd last.
 */
#include "ui/binding/lists/DelayedPopulatingListView.h"

#include "frame/AppInterface.h"
#include "ui/SoundManager.h"
#include "ui/binding/lists/ListEntries.h"

REGISTER_TYPE(DelayedPopulatingListView)

void DelayedPopulatingListView::OnAuthored()
{
    if (!listParent)
        listParent = &Object();
}

void DelayedPopulatingListView::OnStart()
{
    ListEntries::Clear(*listParent);
    if (autoPopulate)
        Populate();
}

Routine DelayedPopulatingListView::Fill()
{
    co_await Seconds(initialDelay);
    // Populate can be called again, so entries of an earlier run are removed here too.
    DestroyChildren(*listParent);
    const auto elements = ListEntries::Read(listProperty);
    for (std::size_t i = 0; i < elements.size(); ++i)
    {
        ListEntries::Add(*viewPrefab, *listParent, elements[i]);
        if (sfx && AppInterface::SoundManager)
            AppInterface::SoundManager->PlaySound(sfx);
        co_await Seconds(perElementDelay);
        // Three elements get two spacers: at i = 2, i + 1 equals the size.
        if (!spacerPrefab || i + 1 == elements.size())
            continue;
        Instantiate(*spacerPrefab, listParent);
        co_await Seconds(perElementDelay);
    }
    onEnd.Raise();
}
