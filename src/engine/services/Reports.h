#pragma once

#include "base/Event.h"
#include "base/Record.h"

#include <variant>

// Services that are only told things. The stand-ins note each call; a script can make any of them throw.
namespace Engine {

namespace CrashReporter {

void Start(const std::string& key, bool isProduction);
void Stop();
void LeaveBreadcrumb(const std::string& title);
void NotifyError(const std::string& text);
void SetUser(const std::string& id, const std::string& email, const std::string& name);

}

// The source through which a player has found the game.
RECORD(AttributionInfo, Record,
    (String) network,
    (String) campaign,
    (String) adGroup,
    (String) creative,
    (String) clickLabel,
    (String) trackerName,
    (String) trackerToken,
    (String) installReferrer);

struct AttributionEvent {
    std::string token;
    std::string transactionId;
    std::optional<double> revenue;
    std::string currency;
    std::string productId;
    std::vector<std::pair<std::string, std::string>> parameters;
};

namespace Attribution {

inline Event<const AttributionInfo&> CHANGED;
inline Event<const std::string&> LATE_LINK; // that brought the player to the store, known after the start

// A script may answer it with the JSON of an `AttributionInfo`, and a "link" beside that.
void Start(const std::string& appToken, bool isProduction);
void AddGlobalParameter(const std::string& name, const std::string& value);
void Track(const AttributionEvent& event);
std::string LastLink(); // that has led the player into the game; mostly none

}

// An analytics service: named events with parameters, whose order is kept.
class AnalyticsService {
public:
    using Value = std::variant<std::string, int64_t, double>;
    using Parameters = std::vector<std::pair<std::string, Value>>;

    explicit AnalyticsService(std::string name) : _name(std::move(name)) {}

    void Start(const std::string& key);
    void SetUser(const std::string& id);
    void SetConsent(bool isGranted);
    void Log(const std::string& event, const Parameters& parameters = {});

private:
    std::string _name;
};

namespace Analytics {

AnalyticsService& General();
AnalyticsService& Product();

}

}
