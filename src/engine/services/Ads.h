#pragma once

#include "base/Event.h"
#include "base/Task.h"

namespace Engine {

struct AdInfo {
    std::string unit;
    std::string format;
    std::string network;
    std::string placement;
    std::string creative;
    double revenue = 0;        // in dollars
    int64_t latencyMillis = 0; // that it took to load
};

struct AdError {
    std::string name;
    int32_t networkCode = 0; // of the network that should have delivered; 0 without one
};

// One kind of advertisement. The stand-in loads everything, shows a plain sheet for two seconds, and every ad
// is watched to its end. Scripted for example by "ads.rewarded.load", "ads.rewarded.show" and
// "ads.rewarded.reward": a failure's text is the error's name.
class AdFormat : public Tracked {
public:
    explicit AdFormat(std::string name) : _name(std::move(name)) {}

    void Load(const std::string& unit);
    bool IsReady(const std::string& unit) const;
    void Show(const std::string& unit, const std::string& placement, const std::string& data);

    Event<const AdInfo&> LOADED;
    Event<const std::string&, const AdError&> LOAD_FAILED; // (unit, error)
    Event<const AdInfo&> DISPLAYED;
    Event<const AdInfo&, const AdError&> DISPLAY_FAILED;
    Event<const AdInfo&> CLICKED;
    Event<const AdInfo&> REVENUE_PAID;
    Event<const AdInfo&> HIDDEN;
    Event<const AdInfo&> REWARDED; // after HIDDEN, if it was watched to its end; never by full-screen ads
    Event<const AdInfo&, const std::string&> CREATIVE_ID; // by which its network can look at it again

private:
    Task<void> LoadLater(std::string unit);
    Task<void> ShowLater(AdInfo info, std::string data);

    std::string _name;
    std::vector<std::string> _readyUnits;
};

// The service that finds the best paying ads.
namespace Ads {

// Scripted by "ads.initialize".
void Initialize(const std::string& key, std::function<void(bool isSuccess)> callback);
void SetUserId(const std::string& id);
void SetVerboseLog(bool isVerbose);
void SetInterstitialExternalCooldown(int32_t seconds); // for services that limit full-screen ads
void ShowDebugger();

// Whether some program on the device keeps advertisements away. The stand-in never finds one; a test may say
// so.
bool& IsBlocked();

AdFormat& Rewarded();
AdFormat& FullScreen();

void Reset();

}

}
