/*
 * Keeps the last conversion value and the time of its sending in a persisted state, and offers
 * both to the revenue providers through their persistence interface. The two fields are read
 * together: the value means something only once the time is set.
 */
#pragma once

#include "backend/services/state/QSPersistedManager.h"
#include "reports/attribution/ConversionValueConfigs.h"
#include "reports/attribution/IConversionValueProvider.h"

struct GormSKAdNetworkState
{
    int lastConversionValueSent = 0;
    std::int64_t lastConversionValueSentTs = 0; // 0: never

    DESCRIBE(GormSKAdNetworkState, (), (lastConversionValueSent, lastConversionValueSentTs))
};

/// Remembers the conversion value that was sent last.
class GormSKAdNetworkManager : public QSPersistedManager<GormSKAdNetworkState>,
                               public IRevenueConversionValueProviderPersistence
{
public:
    Ref<RevenueConversionValueConfig> conversionValueConfig;

    int TotalRevenueInCents() const override;
    int LastConversionValueSent() const override;
    void SetLastConversionValueSent(int value) override;
    /// Now, when none was sent.
    DateTime LastConversionValueSentTime() const override;

    DESCRIBE(GormSKAdNetworkManager, (ObservableComponent), (conversionValueConfig))

private:
    std::string StateModelName() const override { return "GormSKAdNetwork"; }
    bool ShouldAutoUpdateState() const override { return false; }
    // The time decides and not the value, since 0 is both the default and a value that can be
    // sent.
    bool HasSent() const { return InternalState().lastConversionValueSentTs != 0; }
};
