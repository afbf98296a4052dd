#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "sdk/gameservices/GameSegmentationService.h"
#include "server/IPlayerFilters.h"

namespace ZandorraSDK {
class INtpTimer;
class ProfilesModuleAnalytics;
class ProfilesRecencyService;
class ZandorraIdService;
}

namespace Game {

class PlayerModel;

// Describes the player by fields, for all that is meant for some players only. Whoever keeps a part of the
// game adds what he knows:
//
//     _segmentation->COLLECT_FIELDS.Add(this, [this](CustomFields& fields) { fields.Put("dice", Count()); });
class ZandorraSegmentationManager final : public Manager,
                                          public IPlayerFilters,
                                          public IGameCheckContextService {
public:
    using KnownAs = Interfaces<IPlayerFilters>;

    Event<CustomFields&> COLLECT_FIELDS;
    Event<CheckContext&> DESCRIBED; // developers may say something else

    CheckContext& GetCheckContext() override;
    bool CheckFilters(const Json& filters) override;
    void ResetDefaultCheckContext() override;

private:
    CustomFields GetFields();
    int32_t GetVisitedDays() const;
    int32_t GetUnvisitedDays() const;

    Inject<PlayerModel> _player{this};
    Inject<ZandorraIdService> _account{this};
    Inject<ProfilesModuleAnalytics> _habits{this};
    Inject<ProfilesRecencyService> _recency{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<INtpTimer> _clock{this};

    CheckContext _logged;
};

}
