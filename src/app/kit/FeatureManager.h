#pragma once

#include "app/kit/IPlayerExperience.h"
#include "app/kit/RemoteConfig.h"
#include "server/IFeatures.h"

namespace Game {

ENUM(FeatureStatus, (Available), (Disabled), (NotEnoughExperience));

// Knows which parts of the game the player may use: those that are switched on from outside, once there is
// enough experience for them.
class FeatureManager final : public Manager, public IFeatures {
public:
    using KnownAs = Interfaces<IFeatures>;

    Event<FeatureType> STATE_CHANGED; // the player's experience has just opened it

    FeatureStatus IsFeatureAvailable(FeatureType feature) const;
    bool IsFeatureAvailableRemote(FeatureType feature) const override;
    int32_t GetUnlockExperience(FeatureType feature) const; // 0: none is needed
    bool HasState() const { return _experience && !_experience->GetLevels().IsNull(); }

protected:
    void Initialize() override;

private:
    const Profile::ProfileExperienceItemDto* FindUnlock(FeatureType feature) const;
    void OnItemChanged(const Nested<IPlayerExperience::ItemState>&, const IPlayerExperience::ItemState& item);

    Inject<IPlayerExperience> _experience{this};

    // The switches by the features' names. Those that are missing are on.
    RemoteConfig<Map<String, bool>> _switches{this, "feature_available"};
};

}
