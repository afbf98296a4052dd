/*
 * Decides whether the current player matches a set of filters, and fetches the remote
 * configuration anew when a notification asks for it. Both use the same description of the player:
 * the game's own if it has set a service, otherwise the default one of the configuration service.
 */
#include "sdk/gameservices/GameSegmentationService.h"

#include "sdk/log/ZandorraDebug.h"
#include "sdk/notify/NotifyService.h"
#include "sdk/remoteconfigs/Filters.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"

namespace ZandorraSDK {

void GameSegmentationService::Initialize()
{
    Manager::Initialize();
    _notify->GetContainer(NotifyServiceType::GameServices).Handle(this, [this](const NotifyMessage& message) {
        if (message.Type != "remoteconfigs")
            return false;
        if (!_fetch.IsWaiting()) // several may come together
            _fetch = DelayReal(this, 0, [this] { _configs->FetchConfigs(GetCheckContext().customFields); });
        return true;
    });
}

const CheckContext& GameSegmentationService::GetCheckContext() const
{
    return _service ? _service->GetCheckContext() : _configs->GetDefaultCheckContext();
}

bool GameSegmentationService::CheckFilters(
    const Map<String, Json>& filters, std::vector<Segment>* segments) const
{
    try {
        std::vector<Segment> found; // some even if the rest of the filter fails
        bool isMeant = Filters(filters).Check(GetCheckContext(), segments ? &found : nullptr);
        // The caller's list is replaced only on a match; otherwise, and after an exception, it
        // stays as it was.
        if (isMeant && segments)
            *segments = std::move(found);
        return isMeant;
    } catch (const std::exception& error) {
        ZandorraDebug::LogError("GAME_SERVICES", "[GameSegmentationService] {}", error.what());
        return false;
    }
}

}
