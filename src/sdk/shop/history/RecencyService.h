#pragma once

#include "framework/Manager.h"
#include "sdk/profiles/RecencyMatrix.h"
#include "sdk/shop/history/IapHistoryOrder.h"

namespace ZandorraSDK {

class INtpTimer;
class IapHistory;
class RemoteConfigsService;
class RuntimeConfig;
class ZandorraSettings;

struct RecencyConfig : Record {
    RecencyMatrix<float> avgDepositMatrix; // what a deposit still counts, by its age
    RecencyMatrix<int32_t> reverseMatrix;  // the days that one adds, by the recency before it
    // Counts nowhere, since the factor has a key of its own.
    std::optional<float> avgDepositSmoothingFactor;

    FIELDS(Record, FIELD(avgDepositMatrix, "avg"), FIELD(reverseMatrix, "rec"),
        FIELD(avgDepositSmoothingFactor, "adsf"))
};

// How long ago and how much the player has paid, weighted as the remote configuration says.
class RecencyService final : public Manager {
public:
    // The days since the player has paid, though a deposit does not simply set them back. None without any.
    std::optional<int32_t> GetReverseRecency(UsdOf usd);

    float GetAverageDeposit(UsdOf usd);

private:
    const RecencyConfig& GetConfig();
    float GetSmoothedAverage(UsdOf usd) const;

    Inject<ZandorraSettings> _settings{this};
    Inject<INtpTimer> _time{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<IapHistory> _history{this};

    std::shared_ptr<const RuntimeConfig> _source; // of what was read
    RecencyConfig _config;
};

}
