#pragma once

#include "base/Task.h"
#include "sdk/gameservices/GameAnswer.h"
#include "sdk/gameservices/GamesManagementService.h"

namespace ZandorraSDK {

class GameAvailabilityService;
class IAnalyticsService;
class INtpTimer;
struct CustomParams;

// What all services of the backend do in the same way. See GameService.
class GameServiceBase : public Manager {
public:
    Event<> INITIALIZED;
    Event<std::string_view, std::string_view> FAILED; // (trigger, error): an operation, for whomever it was

    // Gets what the service needs before it can work. Whoever calls it meanwhile gets the same answer. Throws
    // before `GamesManagementService::Init`. A service that is switched off succeeds without having started.
    Task<GameResult> Init();
    bool IsInitialized() const { return _isInitialized; }

    // Forgets everything and starts again. Throws before the first start.
    Task<GameResult> ForceReinit();

protected:
    GameServiceBase(const GameServiceInfo& info, const EnumInfo& errors) : _info(info), _errors(errors) {}
    void Initialize() override;

    virtual Task<GameResult> PostInit() { co_return {.Success = true}; }       // the service's own start
    virtual void ResetService() {}                                             // what it knows of the player
    virtual void Describe(CustomParams& error, const String& subject) const {} // what an operation was about

    KitServer Server() const { return _management->Server(_info); }

    // Judges the answer to a request of this user. Errors are told and reported.
    GameResult Judge(
        const ServerResult& answer, int64_t userId, std::string_view trigger, const String& subject);

    std::string SettingsPath(std::string_view scope) const;

    Inject<GamesManagementService> _management{this};
    Inject<Requester> _requester{this};

    static constexpr const char* settingsTrigger = "Settings"; // whose errors are told, but not reported
    Map<String, String> _settingsHashes;                       // of the scopes as they were last read

private:
    Task<GameResult> RunInit();
    void Reset();
    void Report(std::string_view trigger, std::string_view error, const String& subject);

    Inject<GameAvailabilityService> _availability{this};
    Inject<IAnalyticsService> _analytics{this};
    Inject<INtpTimer> _clock{this};
    Inject<ZandorraSettings> _settings{this};

    const GameServiceInfo _info;
    const EnumInfo& _errors;
    bool _isInitialized = false;
    Task<GameResult> _start;
};

}
