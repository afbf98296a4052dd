/*
 * Offers rows for the run of the program: restarts, speed, language, servers, filters, camera,
 * vibration and log. GetRows builds them anew at each call, and their functions work on the
 * injected managers. Filter values, the additional header and the other player lie in static
 * variables, because a restart must not lose them. Initialize applies the other player and
 * connects the filter values at each start. Rows that change whom the game asks go through
 * ChangeServer, while those of the log collect choices that count only from SAVE on.
 */
#include "app/GameLog.h"
#include "app/PlayerModel.h"
#include "app/audio/VibrationManager.h"
#include "app/kit/ZandorraSegmentationManager.h"
#include "app/settings/LocalizationManager.h"
#include "app/settings/SettingsManager.h"
#include "app/states/AppStateManager.h"
#include "base/Text.h"
#include "base/Time.h"
#include "devtools/cheats/Cheats.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "framework/application/Version.h"
#include "framework/log/Log.h"
#include "framework/log/LogChannel.h"
#include "game/board/GamePlayManager.h"
#include "game/board/scene/GameCameraManager.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "game/items/OwedItems.h"
#include "game/settings/RateUsManager.h"
#include "game/shop/AdsManager.h"
#include "sdk/gameservices/GamesManagementService.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"
#include "sdk/shop/IapService.h"
#include "sdk/shop/logics/OfferTaskChainService.h"
#include "server/RpcManager.h"
#include "server/states/GameStorageManager.h"
#include "start/ConnectionErrorGameManager.h"

namespace Game {

namespace {

// How the program runs, and what comes to it from outside.
class GameCheats final : public Cheats {
public:
    std::vector<Cheat> GetRows() override;

protected:
    void Initialize() override;

private:
    void BeginAnew();
    void Restart();
    CheatChoice ChooseLanguage();
    void SetFastGame(bool isFast);
    std::string DescribeCheckPoints() const;
    void Rate(int32_t stars);
    void AddServers(std::vector<Cheat>& cheats);
    void ChangeServer(const std::function<void()>& change);
    void AddCamera(std::vector<Cheat>& cheats);
    void AddLogs(std::vector<Cheat>& cheats);
    bool IsWanted(LogChannel channel) const;
    void SaveLogs();

    // A channel without an entry follows the rule in IsWanted. The entries belong to this object,
    // and only SaveLogs carries them over to the log.
    std::map<LogChannel, bool> _channels; // channels that the developer has switched on or off

    Inject<AdsManager> _ads{this};
    Inject<AppStateManager> _appStates{this};
    Inject<ConnectionErrorGameManager> _errors{this};
    Inject<GameCameraManager> _camera{this};
    Inject<GameCheckPointsManager> _checkPoints{this};
    Inject<GamePlayManager> _play{this};
    Inject<GamesManagementService> _services{this};
    Inject<GameStorageManager> _storage{this};
    Inject<IapService> _shop{this};
    Inject<OwedItems> _owed{this};
    Inject<LocalizationManager> _texts{this};
    Inject<OfferTaskChainService> _tasks{this};
    Inject<PlayerModel> _player{this};
    Inject<RateUsManager> _rateUs{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<RpcManager> _rpc{this};
    Inject<SettingsManager> _settings{this};
    Inject<VibrationManager> _vibration{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

}

// Filters read these values in place of the true ones. They outlive a new start, which many filters need.
static std::array<std::array<std::string, 2>, 5> overrides;

// Gives the text the type that a filter compares with, trying the narrowest first: "TRUE" becomes
// a bool, "1,5" or "1.5" the float 1.5, "12" a whole number, and "gold" stays text.
static FieldValue ReadField(const std::string& text)
{
    for (bool value : {true, false}) {
        if (EqualsIgnoringCase(text, value ? "true" : "false"))
            return value;
    }
    // Only a point or a comma leads to a float. Without this test "12" would become one as well,
    // instead of a whole number.
    if (text.find_first_of(".,") != text.npos) {
        if (auto number = ParseNumber<float>(Replace(text, ",", ".")))
            return *number;
    }
    if (auto number = ParseNumber<int64_t>(text))
        return *number;
    return String(text);
}

static void Override(CheckContext& player)
{
    for (const auto& [key, value] : overrides) {
        // Special fields have a way of their own into the context; all others go among the custom
        // ones. An empty key marks a filter that is not in use.
        if (Fields::IsSpecial(key))
            player.OverrideSpecialField(key, ReadField(value));
        else if (!key.empty())
            player.customFields.Put(key, ReadField(value));
    }
}

// An additional header of all requests, and another player to play as. Both outlive a new start as well.
static std::array<std::string, 2> header, guest;

void GameCheats::Initialize()
{
    Cheats::Initialize();
    // The row "Player" only stores the id and token and restarts; here they take effect. As long
    // as no number has been entered, the account stays as it is.
    if (auto userId = ParseNumber<int64_t>(guest[0]))
        _rpc->SetOverrideAccount(*userId, guest[1]);
    _segmentation->DESCRIBED.Add(this, Override);
    Time::SetScale(1); // a new game is no fast one
}

std::vector<Cheat> GameCheats::GetRows()
{
    using enum CheatCategory;
    using enum CheatPlace;
    // Rows with an empty function only tell something, here the city with the version and the
    // checkpoints. Their labels are put together now, so they show the state at the time of this
    // call.
    std::vector<Cheat> cheats{
        {Common, Everywhere, "Connection error",
            CheatButton{[this] { _errors->ShowError(RpcNetworkState::ServerNotReachable); }}},
        {Common, Offline, "Reset state & reload game", CheatButton{[this] { BeginAnew(); }}},
        {Common, Online, "Reload game", CheatButton{[this] { Restart(); }}},
        {Common, Offline, "TimeScale", CheatSlider{0.1f, 1, Time::Scale, Time::SetScale}},
        {Common, Offline, "Language", ChooseLanguage()},
        {Common, Online, fmt::format("City: {}, Version: {}", _player->City(), GetVersion()),
            CheatButton{[] {}}},
        {Common, Online, DescribeCheckPoints(), CheatButton{[] {}}},
        {Common, Online, "Set fast game",
            CheatButton{[this] { SetFastGame(!_play->IsFastGame()); },
                [this] { return _play->IsFastGame() ? "Disable fast game" : "Enable fast game"; }}},
        {Common, Online, "Ads debugger", CheatButton{[this] { _ads->ShowDebugger(); }}},
        {Common, Online, "Add offer task progress", CheatButton{[this] { _tasks->AddTaskProgressCheat(); }}},
        {Common, Online, "Rate Us", CheatNumber{{}, [this](int64_t stars) { Rate(int32_t(stars)); }}},
    };
    AddServers(cheats);
    AddCamera(cheats);
    AddLogs(cheats);
    // Makes "Filter 1" to "Filter 5". The functions keep only the index, because the values
    // themselves are static. A new value is read when the segmentation is next described.
    for (size_t i = 0; i < overrides.size(); ++i)
        cheats.push_back({Segmentation, Online, fmt::format("Filter {}", i + 1),
            CheatTexts{[i] { return overrides[i]; },
                [i](const std::string& key, const std::string& value) { overrides[i] = {key, value}; }}});
    for (VibrationType type : EnumValues<VibrationType>())
        cheats.push_back({Vibration, Online, fmt::format("Vibrate: {}", NameOf(type)),
            CheatButton{[=, this] { _vibration->Play(type); }}});
    return cheats;
}

void GameCheats::Restart()
{
    _appStates->SwitchToState(AppState::Restart);
}

void GameCheats::BeginAnew()
{
    _owed->PayAll(); // else the new state would get what the old one is owed
    // Clears what is stored before the restart, so that the new start finds none of it.
    _storage->DeleteAllStates();
    _shop->ForgetSampleShop();
    Restart();
}

CheatChoice GameCheats::ChooseLanguage()
{
    // Both functions below keep a copy of this list, so an index from the panel means the same
    // language even if the manager's list changes meanwhile.
    List<SystemLanguage> languages = _texts->GetAvailableLanguages();
    std::vector<std::string> names;
    for (SystemLanguage language : languages)
        names.emplace_back(NameOf(language));
    auto get = [=, this] {
        return int32_t(std::ranges::find(languages, _settings->Language()) - languages.begin());
    };
    return {names, get, [=, this](int32_t language) { _settings->SetLanguage(languages[language]); }};
}

void GameCheats::SetFastGame(bool isFast)
{
    // Outside a build for developers the row stays visible but does nothing.
    if (App::Build().stage != ReleaseStage::Develop)
        return;
    _play->SetFastGame(isFast);
    // Time runs five times as fast in a fast game. Turning it off sets the scale to 1 and thus
    // also undoes the row "TimeScale".
    Time::SetScale(isFast ? 5 : 1);
}

std::string GameCheats::DescribeCheckPoints() const
{
    // Has to come first, because the state is dereferenced below.
    if (!_checkPoints->HasActiveEvent())
        return "There is no active checkpoint event for the user";
    const auto& checkPoints = _checkPoints->GetCheckPoints();
    const Profile::CheckPointsState& state = *_checkPoints->GetState();
    // The last checkpoint holds the sum of points for them all, so with 30 points of 100 and two
    // taken this gives "Points: 30/100, CheckPointsCompleted: 2". Without checkpoints nothing
    // stands behind the stroke.
    return fmt::format("Points: {}/{}, CheckPointsCompleted: {}", state.ProgressCounter,
        checkPoints.empty() ? "" : std::to_string(checkPoints.back().AggregatedPoints),
        state.CheckPointsTaken.Count());
}

void GameCheats::Rate(int32_t stars)
{
    // Zero is no rating but a reset of what is remembered about it. Any other number goes to the
    // native window if that can be shown, and otherwise straight to the handling of a result,
    // where only one star sets the second argument.
    if (stars == 0)
        _rateUs->ResetInfoAsync();
    else if (_rateUs->CanShowNative(stars))
        _rateUs->ShowNative(stars);
    else
        _rateUs->HandleImproveWindowResult(stars, stars == 1);
}

// --- Whom the game asks

void GameCheats::AddServers(std::vector<Cheat>& cheats)
{
    // All these rows share the tab and the place; only the label and the kind differ.
    auto add = [&](const char* label, auto kind) {
        cheats.push_back({CheatCategory::Common, CheatPlace::Online, label, std::move(kind)});
    };
    // The index of an option is cast to the enum and back, so its values have to run from 0
    // without gaps in the order of EnumValues.
    std::vector<std::string> types;
    for (GameServerOverrideType type : EnumValues<GameServerOverrideType>())
        types.emplace_back(NameOf(type));
    add("Servers", CheatChoice{types, [this] { return int32_t(_services->OverrideType()); },
                       [this](int32_t type) {
                           ChangeServer([=, this] {
                               _services->SetGameServerOverrideType(GameServerOverrideType(type));
                           });
                       }});
    add("Header", CheatTexts{[] { return header; },
                      [this](const std::string& name, const std::string& value) {
                          // Kept so that the row shows the header again after the restart.
                          header = {name, value};
                          // Capturing by reference is enough, because ChangeServer calls the
                          // function before it returns. An empty name sends an empty map, which
                          // takes the header away.
                          ChangeServer([&] {
                              _services->SetCustomHeaders(
                                  name.empty() ? Map<String, String>() : Map<String, String>{{name, value}});
                          });
                      },
                      {"Header", "Value"}});
    add("Player", CheatTexts{[] { return guest; },
                      [this](const std::string& userId, const std::string& token) {
                          guest = {userId, token};
                          // A restart alone is enough here, since Initialize hands the account
                          // over before the new game goes on.
                          Restart();
                      },
                      {"Player's id", "Token"}});
    add("Forget A/B group", CheatButton{[this] { ChangeServer([this] { _configs->ResetAb(); }); }});
    add("Forget configurations", CheatButton{[this] { ChangeServer([this] { _configs->ResetAll(); }); }});
}

// Changes the server and starts the game anew, which asks the new server for everything.
void GameCheats::ChangeServer(const std::function<void()>& change)
{
    // The order matters: the services are set up again with the change already made, and the
    // restart comes after both.
    change();
    _services->ForceReinit();
    Restart();
}

void GameCheats::AddCamera(std::vector<Cheat>& cheats)
{
    // Names a field of the camera's configuration by a pointer to the member, so one pair of
    // functions serves all of them. An entry that gives no bounds gets 1 to 15.
    struct Setting {
        const char* name;
        float CameraConfig::* field;
        float min = 1, max = 15;
    };
    constexpr Setting settings[] = {
        {"CamZoomMin", &CameraConfig::CamZoomMin},
        {"CamZoomMax", &CameraConfig::CamZoomMax},
        {"mouseWheelSensitivity", &CameraConfig::mouseWheelSensitivity, 0, 2},
        {"CamZoomMinTutorial", &CameraConfig::CamZoomMinTutorial},
        {"CamZoomMaxTutorial", &CameraConfig::CamZoomMaxTutorial},
        {"CamBoundaryTop", &CameraConfig::CamBoundaryTop, 0, 20},
        {"CamBoundaryLeft", &CameraConfig::CamBoundaryLeft, -20, 0},
        {"CamBoundaryRight", &CameraConfig::CamBoundaryRight, 0, 20},
        {"CamBoundaryBottom", &CameraConfig::CamBoundaryBottom, -20, 0},
        {"CamZoomSpy", &CameraConfig::CamZoomSpy},
        {"CamZoomOnToken", &CameraConfig::CamZoomOnToken},
        {"CamZoomOnBoard", &CameraConfig::CamZoomOnBoard},
        {"CamZoomOnStar", &CameraConfig::CamZoomOnStar},
        {"CamZoomSlotMachine", &CameraConfig::CamZoomSlotMachine},
        {"CamZoomPolice", &CameraConfig::CamZoomPolice},
        {"CamZoomMeta", &CameraConfig::CamZoomMeta},
        {"CamZoomTutorialShield", &CameraConfig::CamZoomTutorialShield},
        {"CamOverdragMargin", &CameraConfig::CamOverdragMargin, 0, 5},
        {"MetaZoomMin", &CameraConfig::MetaZoomMin},
        {"MetaZoomMax", &CameraConfig::MetaZoomMax},
    };
    // The functions copy the pointer to the member, so they do not need the local table after this
    // method has returned. The bounds also hold for commands: "CamBoundaryLeft 5" is cut to 0.
    for (auto [name, field, min, max] : settings) {
        cheats.push_back({CheatCategory::CameraConfig, CheatPlace::Everywhere, name,
            CheatSlider{min, max, [=, this] { return _camera->CurrentConfig().*field; },
                [=, this](float value) {
                    // Changes one field in a copy of the current configuration and hands back the
                    // whole, so the other sliders keep their values.
                    CameraConfig config = _camera->CurrentConfig();
                    config.*field = value;
                    _camera->UpdateCameraConfig(config);
                }}});
    }
}

// --- The log

// Channels that say too much, unless somebody wants to hear it.
static constexpr LogChannel loud[] = {LogChannel::Bundles, LogChannel::Ads, LogChannel::Zandorra,
    LogChannel::Audio, LogChannel::AbTesting, LogChannel::Vibration, LogChannel::PushNotifications,
    LogChannel::Segmentation, LogChannel::Localization, LogChannel::AdjustAnalytics,
    LogChannel::BackOfficeAnalytics};

// A switch only notes the choice in _channels. The log stays as it is until SAVE is used.
void GameCheats::AddLogs(std::vector<Cheat>& cheats)
{
    for (LogChannel channel : EnumValues<LogChannel>())
        cheats.push_back({CheatCategory::Logs, CheatPlace::Everywhere, std::string(NameOf(channel)),
            CheatSwitch{[=, this] { return IsWanted(channel); },
                [=, this](bool isWanted) { _channels[channel] = isWanted; }}});
    cheats.push_back(
        {CheatCategory::Logs, CheatPlace::Everywhere, "SAVE", CheatButton{[this] { SaveLogs(); }}});
}

bool GameCheats::IsWanted(LogChannel channel) const
{
    // A choice made in this run goes before everything else, also for loud channels.
    if (auto chosen = _channels.find(channel); chosen != _channels.end())
        return chosen->second;
    bool isLoud = std::ranges::find(loud, channel) != std::end(loud);
    // Without a choice a channel has to be on in the log already. A loud one also needs the file
    // that SaveLogs writes, since only that shows that somebody has chosen channels before.
    return Log::Channels.Contains(channel) && (!isLoud || Files::Exists(GameLog::ChosenChannelsFile()));
}

// Applies the chosen channels at once, and in a build for developers to all later starts.
void GameCheats::SaveLogs()
{
    // The new list is finished before it replaces Log::Channels, because IsWanted still reads the
    // old one for channels without a choice.
    List<LogChannel> wanted;
    std::string names;
    for (LogChannel channel : EnumValues<LogChannel>()) {
        if (!IsWanted(channel))
            continue;
        wanted.push_back(channel);
        // One name to a line, in the order of the enum.
        names += std::string(NameOf(channel)) + "\n";
    }
    Log::Channels = wanted;
    Log::UpdateChannels();
    // In other builds the choice is not written down and lasts only for this run.
    if (App::Build().stage == ReleaseStage::Develop)
        Files::Write(GameLog::ChosenChannelsFile(), names);
}

// Creates the part in the context of the game. What must last beyond this object is kept in the
// static variables above.
void InstallGameCheats(IContext& game)
{
    game.Install<GameCheats>();
}

}
