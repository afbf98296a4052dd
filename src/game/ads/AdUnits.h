#pragma once

#include "base/Event.h"
#include "base/Waits.h"
#include "engine/services/Ads.h"
#include "game/ads/AdsConfig.h"

namespace Game {

struct AdsErrorData {
    String Type; // "FailedToLoad", "FailedToDisplay" or "ForceInit"
    String Error;
    String Details;
    String OfferKey, OrderId; // that it should have paid for
    String Network;
    String Placement;
};

// The advertisements of one format: keeps one ready in each unit, and shows the one that pays best.
class AdUnits : public Tracked {
public:
    explicit AdUnits(AdFormat& format);

    Event<const AdInfo&> AD_LOADED;
    Event<const AdInfo&> AD_SHOWED; // it is about to be seen
    Event<const AdsErrorData&> AD_ERROR;

    void SetGroups(const List<AdsUnitsGroup>& groups) { _groups = groups; }
    void Load(); // what isn't ready

    bool IsLoaded() const { return !Choose().empty(); }
    const std::vector<AdInfo>& Loaded() const { return _loaded; }
    String GroupOf(const std::string& unit) const;
    String ReviewIdOf(const std::string& unit) const; // of the unit's latest one

    // Ends when it has gone. True: the player has seen it, and earned his reward if it brings any.
    Task<bool> Show(std::string data = {});

private:
    enum class Stage { None, Asked, Displayed, Hidden, Failed };

    List<String> Units() const;
    std::string Choose() const;
    Task<> LoadAfter(double seconds);
    void Reach(Stage stage);
    void Report(const char* type, const std::string& unit, const AdError& error, std::string network);

    AdFormat& _format;
    List<AdsUnitsGroup> _groups;
    std::vector<AdInfo> _loaded;
    Map<String, String> _reviewIds; // by unit
    Stage _stage = Stage::None;     // of the one that is being shown
    bool _isRewarded = false;       // that one, which may be told before or after it has gone
    int32_t _failures = 0;          // to load one, in a row
    Task<> _loading;
};

}
