/*
 * Measures the game for a player with years of progress: a huge album, journal, shop, order
 * history and friends list. One group of benchmarks reports the longest frame after an action,
 * online with local services or offline with the sample shop, and another the bytes written during
 * an hour of play. The folder, assets and services are prepared before the runtime exists, then
 * the game starts, and only after the lobby appears are the journal and orders filled in. Waiting
 * for an idle board separates the actions from each other.
 */
#include "app/states/AppStateManager.h"
#include "base/Time.h"
#include "clients/profile/SettingsScopes.h"
#include "engine/Runtime.h"
#include "engine/assets/Assets.h"
#include "engine/assets/ContentFolder.h"
#include "engine/assets/StandIns.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "engine/platform/Input.h"
#include "features/cards/GameCardsManager.h"
#include "features/journal/GameJournalManager.h"
#include "game/SkipTutorials.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameStateManager.h"
#include "game/lobby/LobbyView.h"
#include "game/shop/GameOffers.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/shop/IapService.h"
#include "sdk/shop/history/IapHistory.h"
#include "services/LocalServices.h"
#include "shared/ItemText.h"
#include "start/GameStart.h"
#include "start/GetRunning.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

#include <benchmark/benchmark.h>

#include <ctime>
#include <filesystem>
#include <fstream>

using namespace Game;

namespace {

// Makes the state of an album with 1,000 cards.
std::string ManyCards()
{
    // Starts from the real settings and fills the first album up to 110 sets with copies of its
    // second set, which must therefore exist.
    auto scope =
        FromJson<Profile::CardSetsScopeDto>(Files::Read(ContentFolder() + "/JSON/CardSetsScope.json"));
    List<Profile::CardSetDto>& sets = scope.Items[0].Sets;
    for (int32_t i = sets.Count(); i < 110; ++i) {
        Profile::CardSetDto set = sets[1];
        // Set and card keys must stay unique. For i = 20 the set becomes "Set_21" and its cards
        // end in "_20".
        set.SetKey = fmt::format("Set_{}", i + 1);
        for (Profile::CardItemDto& card : set.Cards)
            card.Key = fmt::format("{}_{}", card.Key, i);
        sets.push_back(set);
    }
    return ToJson(scope);
}

List<JournalRecord> ManyRecords()
{
    List<JournalRecord> records;
    for (int32_t i = 0; i < 2000; ++i) {
        Profile::ShutDownJournalRecordDto record;
        record.Id = std::to_string(i);
        record.CreatedAt = DateTime::UtcNow() - TimeSpan(i, 0, 0);
        // 200 opponents take turns, so each appears in ten records.
        record.OpponentId = 1000 + i % 200;
        records.push_back(record);
    }
    return records;
}

// The sample shop's catalogue with a present and 5,000 offers that this player can't see.
OfferResponseData ManyOffers()
{
    OfferResponseData data = SampleShop::ReadCatalogue();
    // GetPresent() looks this offer up by its key. It has no filter, unlike the old ones below.
    data.offers.push_back(
        Json::Parse(R"({"key":"present","pla":["present"],"ent":[{"id":"Dice","num":5}]})"));
    for (int32_t i = 0; i < 5000; ++i)
        data.offers.push_back(Json::Parse(fmt::format(
            R"({{"key":"old {}","pla":["{}"],"fil":{{"district":{{"$gte":1000}}}},"ent":[{{"id":"Dice","num":5}}]}})",
            i, i % 50 ? fmt::format("event {}", i % 50) : "shop")));
    return data;
}

List<IapHistoryOrder> ManyOrders()
{
    List<IapHistoryOrder> orders;
    for (int32_t i = 0; i < 10'000; ++i)
        orders.push_back({.orderId = fmt::format("{:032}", i),
            .status = PurchaseHistoryStatus::Completed,
            .offerKey = i % 2 ? "free_dice" : fmt::format("old {}", i % 5000),
            .entities = {Entity{.id = "Dice", .count = 5}},
            .time = 1'500'000'000 + i * 15'000});
    return orders;
}

std::string Folder()
{
    return std::filesystem::temp_directory_path() / "board-game-years";
}

struct Town {
    Town()
    {
        std::filesystem::remove_all(Folder());
        std::filesystem::create_directories(Folder());
        // Replaces the asset before the services or the game can load it.
        Assets::Add("CardSetsScope", [] { return std::make_unique<TextAsset>(ManyCards()); });
        services.emplace();
        services->configs.WindowQueue = "{}"; // none opens by itself
        services->shop.Restock(ManyOffers());
        for (int32_t i = 0; i < 2000; ++i)
            services->friends.Add("friends", {.UID = 10'000 + i, .Name = fmt::format("Ada {}", i)});
    }

    // Optional, so that it's created in the constructor's body, after the folder and the asset are
    // ready. As part of the base class it outlives the runtime in Veteran.
    std::optional<LocalServices> services;
};

enum class Services { Local, None };

// Somebody who has played for many years.
class Veteran : Town {
public:
    static constexpr float frameSeconds = 0.05f; // what a frame lasts when the clock is manual

    explicit Veteran(Services used, bool isManual = false)
        : _isManual(isManual),
          runtime{{.manual = isManual, .root = Folder(), .seed = 1}}
    {
        bool isOnline = used == Services::Local;
        // The settings file must be written before StartGame(), so that the game starts with these
        // services.
        if (isOnline)
            UseServices();
        SkipTutorials();
        StartGame();
        AppState wanted = isOnline ? AppState::Lobby : AppState::OfflineGame;
        // Online, seeing the lobby isn't enough: the state must be reached too, or later actions
        // could meet a game that is still connecting.
        while (!FindAnywhere<LobbyView>() || GetRunning<AppStateManager>().Current() != wanted)
            Frame();
        Wait();

        GetRunning<GameCardsManager>().OpenCheatPack();
        GetRunning<GameJournalManager>().SetState(ManyRecords());
        GetRunning<IapHistory>().Add(ManyOrders());
        // Online, the dice are also given on the server's side. Both cases add them locally below,
        // so that throws don't run out.
        if (isOnline)
            services->game.Give({Json::Of(ItemText{.Id = "Dice", .Amount = 10'000})}, {});
        else
            FillSampleShop();
        GetRunning<GameDiceProgressManager>().AddDices(10'000);
        Wait();
    }

    void Frame()
    {
        if (_isManual)
            runtime.Step(frameSeconds);
        else
            runtime.StepInTime();
        StandIns::Get().PrepareNext(); // as the program does in each frame
    }

    // Until there is nothing but the board.
    void Wait()
    {
        auto& windows = GetRunning<WindowsManager>();
        for (int32_t quiet = 0; quiet < 30; ++quiet) {
            // A busy round sets the count back to 0, so 29 calm rounds must follow it before the
            // wait ends.
            if (windows.TotalOpened() > 0 || GetRunning<GameStateManager>().Current() != GameState::Idle)
                quiet = 0;
            windows.CloseAll();
            Frame();
        }
    }

    // Measures the next frames, which begin with what the player does. Only the main thread's work counts.
    double LongestFrame(void (*act)())
    {
        double longest = 0;
        for (int32_t i = 0; i < 120; ++i) {
            double start = SecondsOfWork();
            // The action runs inside the first measured frame, so its own cost counts as well.
            if (i == 0)
                act();
            Frame();
            longest = std::max(longest, SecondsOfWork() - start);
        }
        return longest;
    }

private:
    void UseServices()
    {
        LocalSettings settings = services->Settings();
        settings.Test.Analytics = "https://127.0.0.1:1/"; // where nobody answers
        // Points the app to the file before it is written, and thus before the game starts.
        App::SettingsFile() = Folder() + "/settings.json";
        Files::Write(App::SettingsFile(), ToJson(settings));
    }

    static void FillSampleShop()
    {
        auto& shop = GetRunning<SampleShop>();
        OfferResponseData offers = ManyOffers();
        // A changed nonce distinguishes this stock from the catalogue as it was read.
        ++offers.nonce;
        shop.Restock(offers);
        // Fetches only after restocking, so that the shop service sees the new offers.
        GetRunning<IapService>().Fetch();
        for (const IapHistoryOrder& known : ManyOrders()) {
            SampleOrder order;
            // Copies only the part shared with the history. The fields that SampleOrder adds keep
            // their defaults.
            static_cast<IapHistoryOrder&>(order) = known;
            shop.OrderRefs.push_back(std::make_shared<const SampleOrder>(order));
        }
    }

    static double SecondsOfWork()
    {
        timespec time;
        // The processor time of the calling thread. Sleeping until the next frame and the work of
        // other threads don't count, so both readings must come from the main thread.
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) + time.tv_nsec / 1e9;
    }

    bool _isManual; // frames last `frameSeconds`; otherwise they take their real time

public:
    // Declared last, so it is destroyed first, while the services still exist.
    Runtime runtime;
};

void Throw()
{
    // Press and release arrive in the same frame, since no step lies between them.
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended})
        Input::InjectTouch(0, phase, {360, 230});
}

void GetPresent()
{
    // value() throws if the offer is missing, so a broken setup can't pass as a fast frame.
    auto present = GetRunning<GameOffers>().GetOffer("present");
    GetRunning<ZandorraIapManager>().Buy(present.value().Offer, {});
}

// The window is a template argument, so each instance fits the plain function pointer that the
// benchmark takes.
template <WindowId window> void Open()
{
    GetRunning<WindowsManager>().Open(window);
}

}

// None may take more than 8 ms, or a phone stumbles.
static void LongestFrameAfterYears(
    benchmark::State& state, void (*act)(), Services services = Services::Local)
{
    Veteran veteran(services);
    for (auto _ : state) {
        double longest = 0;
        // The worst of three attempts is reported, and Wait() clears the board before the next.
        for (int32_t i = 0; i < 3; ++i) {
            longest = std::max(longest, veteran.LongestFrame(act));
            veteran.Wait();
        }
        state.SetIterationTime(longest);
    }
}
// The variable arguments let a line leave out the services and get the default. Manual time is
// needed because the result is a frame's processor time, not the duration of the loop.
#define LONGEST_FRAME(name, ...)                                                                             \
    BENCHMARK_CAPTURE(LongestFrameAfterYears, name, __VA_ARGS__)                                             \
        ->Unit(benchmark::kMillisecond)                                                                      \
        ->UseManualTime()                                                                                    \
        ->Iterations(1)
LONGEST_FRAME(Throws, Throw);
LONGEST_FRAME(ThrowsOffline, Throw, Services::None);
LONGEST_FRAME(Presents, GetPresent);
LONGEST_FRAME(PresentsOffline, GetPresent, Services::None);
LONGEST_FRAME(Album, Open<WindowId::AlbumWindow>);
LONGEST_FRAME(Calendar, Open<WindowId::CalendarWindow>);
LONGEST_FRAME(Friends, Open<WindowId::FriendsWindow>);
LONGEST_FRAME(Journal, Open<WindowId::JournalPopup>);
LONGEST_FRAME(Level, Open<WindowId::ExperienceProgressWindow>);
LONGEST_FRAME(Map, Open<WindowId::MapWindow>);
LONGEST_FRAME(Menu, Open<WindowId::MenuPopup>);
LONGEST_FRAME(Settings, Open<WindowId::SettingsPopup>);
LONGEST_FRAME(Shop, Open<WindowId::ShopWindow>);
LONGEST_FRAME(Skins, Open<WindowId::SkinCollectionWindow>);
LONGEST_FRAME(Tasks, Open<WindowId::DailyQuestsWindow>);

// All that the program writes. 200 MB an hour are 0.056 MB/s.
static void PlayForAnHour(benchmark::State& state, Services services)
{
    auto countBytes = [] {
        std::ifstream counts("/proc/self/io");
        std::string name;
        int64_t count = 0;
        // The file holds pairs of a name and a number. "wchar" counts the bytes passed to write
        // calls, whether or not they reach the disk.
        while (name != "wchar:")
            counts >> name >> count;
        return count;
    };
    // The manual clock lets an hour of play pass faster than real time, in frames of 0.05 seconds.
    Veteran veteran(services, true);
    constexpr double hour = 3600;
    // Read after the veteran is built, so the setup's writes don't count.
    int64_t before = countBytes();
    for (auto _ : state) {
        for (double end = Time::Now() + hour; Time::Now() < end; veteran.Wait())
            Throw();
        // Reports the hour of game time, so the byte rate below refers to it: 36 MB written would
        // show as 10 KB per second.
        state.SetIterationTime(hour);
    }
    state.SetBytesProcessed(countBytes() - before);
}
BENCHMARK_CAPTURE(PlayForAnHour, WithoutAnalyticsServer, Services::Local)->UseManualTime()->Iterations(1);
BENCHMARK_CAPTURE(PlayForAnHour, Offline, Services::None)->UseManualTime()->Iterations(1);
