#include "sdk/shop/logics/CustomLogic.h"

#include "sdk/log/ZandorraDebug.h"
#include "sdk/remoteconfigs/Filters.h"

namespace ZandorraSDK {

void CustomLogicData::LogUnreadable(const JsonError& error) const
{
    ZandorraDebug::LogError("IAP", "The logic '{}' can't be read: {}", key, error.what());
}

bool ConditionalRecord::IsFor(const CheckContext& player, std::vector<Segment>* segments) const
{
    try {
        return Filters(filters).HoldsInPart(player, segments);
    } catch (const JsonError& error) {
        ZandorraDebug::LogError("IAP", "Nobody gets the variant '{}': {}", key, error.what());
        return false;
    }
}

}
