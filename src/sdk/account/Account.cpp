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
    int32_t date = destroyAccountData->deleteDate.value_or(0);
    return date > 0 ? std::optional(DateTime::FromUnixSeconds(date).ToLocal()) : std::nullopt;
}

bool Account::IsAnyAccountLinked(std::string_view serviceType) const
{
    return std::ranges::any_of(links, [&](const auto& link) { return link.type == serviceType; });
}

void Account::AddService(const UserServiceData& service)
{
    auto isSame = [&](const auto& link) {
        return link.type == service.type && link.internalId == service.internalId;
    };
    if (std::ranges::any_of(links, isSame))
        return;
    links.RemoveWhere([&](const auto& link) { return link.type == service.type && link.id == service.id; });
    links.push_back(service);
}

}
