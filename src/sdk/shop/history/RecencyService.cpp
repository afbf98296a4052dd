/*
 * Works out from the deposits a recency in days and an average deposit, in the dollars that the
 * caller's `UsdOf` picks. The matrices that weight them come from the remote configuration and are
 * read again only when it is replaced. The recency and the smoothed average go through the
 * deposits in sequence and so need them oldest first.
 */
#include "sdk/shop/history/RecencyService.h"

#include "base/Numbers.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/shop/history/IapHistory.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

// Drops the part of a day: 86399 seconds are 0 days.
static int32_t FullDays(int32_t from, int32_t to)
{
    return (to - from) / 86400;
}

template <class T> static RecencyMatrix<T> SameForAll(T coefficient)
{
    return {
        .daySegments = List<int32_t>::Empty(), .avgSegments = List<float>::Empty(), .coef = {{coefficient}}};
}

static RecencyConfig ReadConfig(RemoteConfigsService& configs)
{
    // A factor of 1 leaves each deposit its worth, and 0 adds no days.
    const RecencyConfig plain{.avgDepositMatrix = SameForAll(1.f), .reverseMatrix = SameForAll(0)};
    auto config = configs.TryParseConfig<RecencyConfig>("iap", "recency");
    if (!config)
        return plain;
    // One invalid matrix discards the other as well, so the two always come from the same source.
    bool isAverageValid = config->avgDepositMatrix.IsValid();
    if (isAverageValid && config->reverseMatrix.IsValid())
        return *config;
    ZandorraDebug::LogError("CONFIGS",
        "Remote Recency Config {} Matrix Is Not Valid. Fallback to default config",
        isAverageValid ? "Reverse" : "Avg Deposit");
    return plain;
}

const RecencyConfig& RecencyService::GetConfig()
{
    // Comparing pointers is enough: `_source` keeps the old configuration alive, so a new one
    // cannot get its address.
    if (_source != _configs->GetRuntimeConfig()) {
        _source = _configs->GetRuntimeConfig();
        _config = ReadConfig(*_configs);
    }
    return _config;
}

std::optional<int32_t> RecencyService::GetReverseRecency(UsdOf usd)
{
    const std::vector<IapHistoryOrder>& deposits = _history->GetDeposits();
    if (deposits.empty())
        return {};
    int32_t days = 0;
    float sum = usd(deposits[0]);
    for (size_t i = 1; i < deposits.size(); ++i) {
        sum += usd(deposits[i]);
        // Each step adds the gap and then a correction, which may be negative, but never goes
        // below 0. With deposits on days 0 and 10 and a correction of -5, `days` is 5; on day 14
        // the answer is 5 + 4 = 9.
        days += FullDays(deposits[i - 1].time, deposits[i].time);
        days = std::max(days + GetConfig().reverseMatrix.GetCoefficient(sum / float(i + 1), days), 0);
    }
    return days + FullDays(deposits.back().time, _time->GetCurrentUnixTimeInt());
}

float RecencyService::GetAverageDeposit(UsdOf usd)
{
    if (_settings->AverageDepositFormula == AverageDepositFormulaKind::ExponentialSmooting)
        return GetSmoothedAverage(usd);
    const std::vector<IapHistoryOrder>& deposits = _history->GetDeposits();
    if (deposits.empty())
        return 0;
    // Takes two passes, because each coefficient depends on the average of all deposits. For 10
    // and 20 with coefficients 0.5 and 1 the result is (5 + 20) / 2 = 12.5.
    float sum = 0, weighted = 0;
    for (const IapHistoryOrder& deposit : deposits)
        sum += usd(deposit);
    auto count = float(deposits.size());
    for (const IapHistoryOrder& deposit : deposits) {
        int32_t age = FullDays(deposit.time, _time->GetCurrentUnixTimeInt());
        weighted += usd(deposit) * GetConfig().avgDepositMatrix.GetCoefficient(sum / count, age);
    }
    return weighted / count;
}

// The average in which each deposit counts more than all before it, and advertisements not at all.
float RecencyService::GetSmoothedAverage(UsdOf usd) const
{
    // The remote value goes before the one in the settings, and either is kept within 0 to 1.
    float factor = Clamp01(
        _configs->TryParseConfig<float>("iap", "adsf").value_or(_settings->AverageDepositSmoothingFactor));
    float average = 0;
    for (const IapHistoryOrder& deposit : _history->GetDeposits()) {
        // The first deposit is taken whole, else the 0 at the start would pull the average down.
        if (!Has(deposit.flags, ProductKeyFlags::Ad))
            average = average == 0 ? usd(deposit) : Mix(average, usd(deposit), factor);
    }
    return average;
}

}
