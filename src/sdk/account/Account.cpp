/*
 * Answers questions about an account from its stored fields and keeps its list of linked services
 * free of doubles.
 */
#include "sdk/account/Account.h"

namespace ZandorraSDK {

String Account::GetTrafficType() const
{
    if (mediaSource.IsNull())
        return "organic";
    return mediaCampaign.starts_with("impx") ? "broad" : "expensive";
}

std::optional<DateTime> Account::GetDeleteDate() const
{
    // A date that is missing, zero or negative counts as no deletion.
    int32_t date = destroyAccountData->deleteDate.value_or(0);
    return date > 0 ? std::optional(DateTime::FromUnixSeconds(date).ToLocal()) : std::nullopt;
}

bool Account::IsAnyAccountLinked(std::string_view serviceType) const
{
    return std::ranges::any_of(links, [&](const auto& link) { return link.type == serviceType; });
}

bool Account::IsServiceLinked(std::string_view serviceType, std::string_view internalId) const
{
    return std::ranges::any_of(
        links, [&](const auto& link) { return link.type == serviceType && link.internalId == internalId; });
}

int32_t Account::GetFullDaysFromLastLogin(int64_t now) const
{
    // Without a known login the answer is 0. Parts of a day are dropped: 172,799 seconds are 1
    // day, 172,800 are 2.
    return loginTimestamp ? int32_t((now - *loginTimestamp) / 86'400) : 0;
}

int32_t Account::GetFullDaysFromRegistration(int64_t now) const
{
    return int32_t((now - createTimestamp) / 86'400);
}

void Account::AddService(const UserServiceData& service)
{
    // The first check goes by internalId and leaves a known link untouched. The removal below goes
    // by id, so a link with the same id but another internalId is replaced.
    if (IsServiceLinked(service.type, service.internalId))
        return;
    links.RemoveWhere([&](const auto& link) { return link.type == service.type && link.id == service.id; });
    links.push_back(service);
}

}
