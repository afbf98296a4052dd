#pragma once

#include "base/Event.h"
#include "base/Waits.h"
#include "engine/services/Ads.h"
#include "game/shop/AdsConfig.h"

namespace Game {

struct AdsErrorData {
    String Type; // "FailedToLoad", "FailedToDisplay" or "ForceInit"
    String Error;
    String Details;
    String OfferKey, OrderId; // for which the advertisement should have paid
    String Network;
    String Placement;
};

// The advertisements of one format: keeps one ready in each unit, and shows the one that pays best.
class AdUnits : public Tracked {
public:
    AdUnits(AdFormat& format, const char* kind);

    Event<const AdInfo&> AD_LOADED;
    Event<const AdInfo&> AD_SHOWED; // the player is about to see it
    Event<const AdsErrorData&> AD_ERROR;

    // The limits of the fallback placement hold for all places but those that ignore it.
    void SetConfig(const List<AdsUnitsGroup>& groups, const String& fallback, const List<String>& ignored);
    void Load(); // loads an advertisement for each unit that has none

    List<String> Units() const;
    bool IsLoaded() const { return !Choose().empty(); }
    const std::vector<AdInfo>& Loaded() const { return _loaded; }
    const char* Kind() const { return _kind; } // "rewarded" or "interstitial"
    String GroupOf(const std::string& unit) const;
    String FallbackOf(std::string_view placement) const; // may be empty
    String ReviewIdOf(const std::string& unit) const; // of the unit's latest advertisement

    // Ends when the advertisement is closed. True: the player has seen it, and earned the reward if it brings
    // one.
    Task<bool> Show(std::string data = {});

private:
    enum class Stage { None, Asked, Displayed, Hidden, Failed };

    std::string Choose() const;
    Task<> LoadAfter(double seconds);
    void Reach(Stage stage);
    void Report(const char* type, const std::string& unit, const AdError& error, std::string network);

    AdFormat& _format;
    const char* _kind;
    List<AdsUnitsGroup> _groups;
    String _fallback;
    List<String> _ignored;
    std::vector<AdInfo> _loaded;
    Map<String, String> _reviewIds; // by unit
    Stage _stage = Stage::None;     // of the advertisement that is being shown
    // Whether it has earned a reward, which the network may tell before or after it is closed.
    bool _isRewarded = false;
    int32_t _failures = 0; // how often loading has failed in a row
    Task<> _loading;
};

}
