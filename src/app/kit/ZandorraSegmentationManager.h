#pragma once

#include "base/Event.h"
#include "base/Find.h"
#include "framework/Manager.h"
#include "sdk/gameservices/GameSegmentationService.h"
#include "server/IPlayerFilters.h"

namespace ZandorraSDK {
class INtpTimer;
class IapService;
class ProfilesModuleAnalytics;
class ProfilesRecencyService;
class StoreService;
class ZandorraIdService;
}

namespace Game {

class PlayerModel;

// Describes the player by fields, for all that is meant for some players only. Whoever keeps a part of the
// game adds fields about it:
//
//     _segmentation->COLLECT_FIELDS.Add(this, [this](CustomFields& fields) { fields.Put("dice", Count()); });
class ZandorraSegmentationManager final : public Manager,
                                          public IPlayerFilters,
                                          public IGameCheckContextService {
public:
    using KnownAs = Interfaces<IPlayerFilters>;

    Event<CustomFields&> COLLECT_FIELDS;
    Event<CheckContext&> DESCRIBED; // developers may say something else

    const CheckContext& GetCheckContext() override;
    CheckContext Describe(const Map<String, FieldValue>& situation); // of which only the caller knows
    bool CheckFilters(const Json& filters) override;
    void ResetDefaultCheckContext() override;

    // The part of an event that is meant for the player. None if nothing of it is.
    template <class GameEvent> const auto* FindSegment(const GameEvent& event)
    {
        auto suits = [this](const auto& part) { return CheckFilters(part.Filters); };
        return suits(event) ? FindFirst(event.Segments, suits) : nullptr;
    }

protected:
    void Initialize() override;

private:
    CustomFields GetFields();
    int32_t GetVisitedDays() const;
    int32_t GetUnvisitedDays() const;

    Inject<PlayerModel> _player{this};
    Inject<IapService> _shop{this};
    Inject<StoreService> _store{this};
    Inject<ZandorraIdService> _account{this};
    Inject<ProfilesModuleAnalytics> _habits{this};
    Inject<ProfilesRecencyService> _recency{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<INtpTimer> _clock{this};

    CheckContext _logged;
};

}
