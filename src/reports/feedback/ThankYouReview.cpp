/*
 * Plays the part of a store's review without any store: the request succeeds at once, and the
 * launch opens a copy of the window template.
 */
#include "frame/AppInterface.h"
#include "reports/feedback/IReviewService.h"
#include "ui/menus/UIManager.h"

namespace
{
/// Stands in for a store's review: a small window says thank you.
class ThankYouReview : public Component, public IReviewService
{
public:
    Ref<DefaultMenu> window; // a template

    Task<Result> RequestReviewFlow() override { return Task<Result>::Done(); }
    Task<Result> LaunchReviewFlow(const std::string&) override
    {
        // Completing the copy in the lambda completes the flow handed back, so the caller waits
        // until the window raises Closing.
        const Task<Result> flow;
        if (DefaultMenu* thanks = AppInterface::UIManager->CreateAndAddMenu(*window))
            thanks->Closing.Add(this, [flow] { flow.Complete(); });
        else
            flow.Complete({.error = "NoWindow", .reviewInfo = {}});
        return flow;
    }

    DESCRIBE(ThankYouReview, (Component), (window))
};
REGISTER_TYPE(ThankYouReview)
}
