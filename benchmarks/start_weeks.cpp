/*
 * Plays the whole game for days as a simulated player and prints a table of his progress. Each day
 * has three visits, and between them the runtime is destroyed and started again on a copy of its
 * folder with the clock moved on. During a visit, throws alternate with building and looking
 * around, and nearly every step ends in Rest(), which answers windows until the board is free. The
 * counters and the texts already read belong to the visitor, so they survive the restarts, while
 * anything taken from the running game must be fetched anew.
 */
#include "app/PlayerModel.h"
#include "base/Time.h"
#include "engine/Runtime.h"
#include "engine/assets/ContentFolder.h"
#include "engine/platform/Files.h"
#include "engine/platform/Input.h"
#include "engine/scene/SceneObject.h"
#include "engine/testing/Reach.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Text.h"
#include "features/cards/GameCardsManager.h"
#include "features/thimbles/GameThimblesManager.h"
#include "game/SkipTutorials.h"
#include "game/board/GameDiceProgressManager.h"
#include "game/board/GameMultiplierManager.h"
#include "game/board/GamePlayButtonManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/city/GameCityManager.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/items/InventoryManager.h"
#include "game/lobby/LobbyMenus.h"
#include "game/lobby/LobbyView.h"
#include "game/shop/ShopWindow.h"
#include "sdk/time/INtpTimer.h"
#include "start/GameStart.h"
#include "start/GetRunning.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

#include <benchmark/benchmark.h>

#include <filesystem>
#include <set>

using namespace Game;

namespace {

RECORD(TextTable, Record, (Map<String, String>) Localization);

// Comes three times a day, plays until the dice are gone, takes whatever is free and buys nothing. After each
// visit the device ends the game. In the morning he tells how far he is, and the keys of all texts that he
// has read for the first time.
class Visitor {
public:
    explicit Visitor(bool isBold) : _isBold(isBold)
    {
        // The table is turned around, from text to key, because the screen shows only texts. If
        // two keys share a text, the first one met is kept.
        auto table = FromJson<TextTable>(Files::Read(ContentFolder() + "/Localization/localization_en.json"));
        for (const auto& [key, text] : table.Localization)
            _keys.emplace(std::string(text), std::string(key));
        // Removes what an interrupted run may have left, so that the player begins as a new one.
        std::filesystem::remove_all(_folder);
        std::filesystem::create_directories(Folder());
        Start(0);
    }
    ~Visitor()
    {
        // The runtime ends before its folder is deleted.
        _runtime.reset();
        std::filesystem::remove_all(_folder);
    }

    void Play(int32_t days)
    {
        constexpr int64_t hour = 3600;
        // Eight o'clock on the next day, counted in whole days since the epoch. At 15:00 on day 10
        // this gives (10 + 1) * 24 h + 8 h, which is 8:00 on day 11.
        int64_t morning = (Now() / (24 * hour) + 1) * 24 * hour + 8 * hour;
        KillUntil(morning);
        fmt::print("| day | throws | dice | money | points | district | cards | come back |\n");
        for (int32_t day = 1; day <= days; ++day) {
            Visit();
            KillUntil(morning + 5 * hour);
            Visit();
            KillUntil(morning + 11 * hour);
            Visit();
            // The row is printed after the night, so its dice include those that were refilled
            // until the morning.
            KillUntil(morning += 24 * hour);
            Tell(day);
        }
    }

private:
    template <class T> static T& Get() { return GetRunning<T>(); }
    static int64_t Now() { return Get<INtpTimer>().GetCurrentUnixTimeInt(); }
    static int64_t Dice() { return Get<GameDiceProgressManager>().Amount(); }
    static int64_t Money() { return Get<InventoryManager>().GetItemAmount(MoneyItem()); }
    static int64_t Throws() { return Get<GamePlayManager>().GetState()->ThrowsCount; }
    static LobbyView& Lobby() { return *FindAnywhere<LobbyView>(); }

    // --- Starting and killing the game

    void Start(double secondsLater)
    {
        _runtime.emplace(RuntimeOptions{.manual = true, .root = Folder(), .seed = 1});
        // This first step makes the clock jump over the time away before the game starts, so the
        // game finds it already passed.
        _runtime->Step(float(secondsLater));
        _player.emplace(*_runtime, 0.1f);
        SkipTutorials();
        StartGame();
        _player->Until([] { return bool(FindAnywhere<LobbyView>()); }, 60);
        _player->Until([] { return Get<GameDiceProgressManager>().HasBegun(); }, 60);
        // Each start brings a new WindowsManager, so the subscription has to be made again.
        Get<WindowsManager>().OPEN.Add(
            &Get<IContext>(), [this](WindowId, const AnyWindowData&) { _hasNews = true; });
    }

    void KillUntil(int64_t time)
    {
        _player->Steps(3); // gives a worker time to write the progress to the disk
        int64_t dice = Dice();
        // The new runtime's clock goes on from the old one's. After 500 seconds of running and
        // with an hour to wait, it begins with a step of 4100 seconds.
        double next = Time::RealSinceStart() + double(time - Now());
        std::string left = Folder();
        ++_lives;
        // The copy is made while the old game still runs, so whatever it writes when it shuts down
        // is lost, as when a device kills it. `left` was read before `_lives` changed, because
        // Folder() now names the new copy.
        std::filesystem::copy(left, Folder(), std::filesystem::copy_options::recursive);
        _runtime.reset();
        std::filesystem::remove_all(left);
        Start(next);
        // Counts what the time away added, so that Tell() can separate it from dice won by
        // playing.
        _refilled += Dice() - dice;
    }

    std::string Folder() const { return fmt::format("{}/{}", _folder, _lives); }

    // --- A visit

    void Visit()
    {
        Rest();
        LookAround();
        for (bool hasDice = true; hasDice;) {
            Build();
            if (_isBold)
                RaiseBet();
            hasDice = Throw();
            // A failed throw gets one more try after looking around. If that fails too, the visit
            // is over.
            if (!hasDice) { // some dice may wait in the windows around the board
                LookAround();
                hasDice = Throw();
            }
        }
    }

    bool Throw()
    {
        int64_t throws = Throws(), dice = Dice();
        auto& button = Get<GamePlayButtonManager>();
        button.Press();
        button.Release();
        _player->Steps(3);
        // The press counts as a throw only if the game's own counter has risen.
        bool isThrown = Throws() > throws;
        // Read before Rest() collects rewards, which would hide the cost. A gain within these
        // three steps counts as nothing spent, not as a negative amount.
        if (isThrown)
            _spent += std::max<int64_t>(dice - Dice(), 0);
        Rest();
        return isThrown;
    }

    void RaiseBet()
    {
        auto& bets = Get<GameMultiplierManager>();
        // Ends at the maximum or when an attempt changes nothing. If 1 rises to 2 and the next
        // attempt leaves it at 2, `bet` equals the multiplier and the loop stops.
        for (int32_t bet = 0; bet < bets.CurrentMultiplier() && !bets.IsMaxMultiplier();) {
            bet = bets.CurrentMultiplier();
            bets.TryToIncreaseMultiplier();
        }
    }

    // Takes whatever comes until the board waits for him.
    void Rest()
    {
        // Two free rounds in a row are required, since another window may open right after one
        // closes. Any busy round starts the count again.
        for (int32_t i = 0, quiet = 0; quiet < 2; ++i) {
            bool isFree = Get<WindowsManager>().TotalOpened() == 0 &&
                          Get<GameStateManager>().Current() == GameState::Idle;
            quiet = isFree ? quiet + 1 : 0;
            // Stops a run that hangs and names the window that blocks it.
            if (i == 3000)
                throw std::runtime_error("nothing closes " + NameOf(Topmost()));
            if (!isFree)
                Answer(i);
            _player->Steps(2);
        }
    }

    static WindowId Topmost()
    {
        auto& windows = Get<WindowsManager>();
        WindowId popup = windows.CurrentPopupId();
        return popup == WindowId::Undefined ? windows.CurrentWindowId() : popup;
    }

    void Answer(int32_t i)
    {
        // Reads the new window's texts before anything below can close it. The flag is cleared
        // first, so a window opening during these steps is read next time.
        if (std::exchange(_hasNews, false)) {
            _player->Steps(6);
            Read();
        }
        // Those in which a tap anywhere costs nothing.
        static const std::set<WindowId> games = {WindowId::PoliceWindow, WindowId::BankHeistWindow,
            WindowId::AttackWindow, WindowId::ShootingGalleryWindow, WindowId::RewardPopup,
            WindowId::LawCardPopup, WindowId::RewardWindow, WindowId::NewCityWindow, WindowId::MapWindow,
            WindowId::AlbumOpenCardsPackWindow, WindowId::OpenChestRewardWindow,
            WindowId::ExperienceUpgradePopup, WindowId::GiftLetterWindow, WindowId::AlbumIntroWindow,
            WindowId::AlbumSetCompletedWindow, WindowId::AlbumCollectionCompletedWindow,
            WindowId::CommunityChestPopup, WindowId::WheelOfFortuneWindow,
            WindowId::RewardCheckpointsEventWindow, WindowId::ChooseOneRewardPopup, WindowId::RewardMapPopup,
            WindowId::CalendarWindow};
        WindowId window = Topmost();
        // One upgrade every fourth round leaves the city time to show it. BuildOne() also closes
        // this window, so the code below leaves it alone.
        if (window == WindowId::CityWindow && i % 4 == 0)
            BuildOne();
        // With no window open the board is probably still moving, so the first 40 rounds just
        // wait.
        if (window == WindowId::CityWindow || (window == WindowId::Undefined && i < 40))
            return;
        // Every third round looks for a button, and the others may tap about.
        bool isPressed = i % 3 == 2 && PressOneOf({"COLLECT", "COLLECT ALL", "SPIN", "CONTINUE", "FREE"});
        if (isPressed)
            return;
        if (games.contains(window) && i % 3 != 2)
            _player->TapAbout(i);
        else if (i % 20 == 19 && window != WindowId::Undefined)
            Get<WindowsManager>().Close(window);
    }

    bool PressOneOf(const std::set<std::string>& captions)
    {
        for (SceneObject* root : SceneRoots()) {
            for (const Ref<Text>& text : root->FindAllBelow<Text>()) {
                Ref<SceneObject> button = captions.contains(std::string(text->GetText()))
                                              ? FindHandler<ClickHandler>(text->Object())
                                              : nullptr;
                // Skips captions that belong to no button or whose button is covered, as a finger
                // couldn't reach them either.
                if (!button || !ObstacleOver(button).empty())
                    continue;
                _player->Tap(MiddleOf(*button));
                return true;
            }
        }
        return false;
    }

    // --- What he does between throws

    // Finds the button below the board that opens this window. That of the city has WindowId::Undefined.
    static Ref<Button> MenuButton(WindowId window)
    {
        const auto& buttons = Get<LobbyMenus>().Buttons();
        // The place in the menu's list serves as the index into the view's buttons, so both must
        // keep the same order and the window must be in the list.
        auto place = std::ranges::find(buttons, window, &LobbyMenuButton::Window) - buttons.begin();
        return Lobby().gameMenu->buttons[size_t(place)]->button;
    }

    void Build()
    {
        if (Get<GameCityManager>().GetCountOfPossibleUpgrades() > 0)
            Look(MenuButton(WindowId::Undefined));
    }

    void BuildOne()
    {
        auto& city = Get<GameCityManager>();
        auto items = city.GetCityItemsInfoList();
        // An item that costs exactly the money at hand stays. With 600 and costs of 300, 500 and
        // 900, the last is dropped and the first is bought.
        std::erase_if(
            items, [](const CityItemInfo& item) { return item.IsFinished() || item.UpgradeCost > Money(); });
        if (items.empty())
            Get<WindowsManager>().Close(WindowId::CityWindow);
        else
            city.TryUpgradeCityItem(std::ranges::min_element(items, {}, &CityItemInfo::UpgradeCost)->Key);
    }

    // Opens all that lies around the board.
    void LookAround()
    {
        for (auto column : {&LobbyView::leftItems, &LobbyView::rightItems}) {
            for (size_t i = 0;; ++i) {
                // Searched again for each item, because the previous Look() may have changed the
                // column.
                auto items = (Lobby().*column)->Object()->FindAllBelow<HudItemView>();
                if (i >= items.size())
                    break;
                Look(items[i]->button);
            }
        }
        Look(MenuButton(WindowId::DailyQuestsWindow));
        Look(MenuButton(WindowId::AlbumWindow));
        Look(Lobby().checkPoints->button);
        Get<WindowsManager>().Open(ShopWindowData{});
        Rest();

        auto& cups = Get<GameThimblesManager>();
        // Walks a separate list, so that playing can't disturb the loop.
        for (const Profile::ThimbleDto& event : List(cups.GetThimbles())) {
            Remember(cups.GetUIData(cups.GetEvent(event.EventKey)).Name);
            while (cups.Play(event.EventKey)) {
            }
        }
        auto& cards = Get<GameCardsManager>();
        for (const auto& safe : List(cards.Config().RepeatsSafe.Items)) {
            while (cards.GetSafeState(safe) == SafeState::CanOpen)
                cards.OpenSafe(safe.Key);
        }
    }

    // Presses a button directly, because it may be hidden until the column's arrow is pressed.
    void Look(const Ref<Button>& button)
    {
        // The handler runs while a finger is down in the corner, and the finger is lifted only
        // afterwards.
        Input::InjectTouch(0, TouchPhase::Began, {1, 1});
        _player->Steps();
        button->CLICKED.Invoke();
        Input::InjectTouch(0, TouchPhase::Ended, {1, 1});
        _player->Steps(10);
        Rest();
    }

    // --- What he prints

    void Read()
    {
        for (const std::string& text : _player->VisibleTexts()) {
            // Only a text that equals a table entry exactly is found, so one with inserted values
            // is passed over.
            if (auto known = _keys.find(text); known != _keys.end())
                Remember(known->second);
        }
    }

    void Remember(std::string_view key)
    {
        // `_seen` keeps a key for good, while `_new` is emptied by each Tell(), so a key is
        // printed once.
        if (_seen.emplace(key).second)
            _new.emplace_back(key);
    }

    void Tell(int32_t day)
    {
        auto& album = Get<GameCardsManager>();
        int32_t cards = 0;
        for (const auto& set : album.Config().Cards.Sets) {
            // Counts different cards: three copies of one card add 1.
            for (const auto& card : set.Cards)
                cards += album.GetCardCount(card.Key) > 0;
        }
        // The share of the spent dice that playing itself returned. With 400 spent and 150
        // refilled, it is 1 - (150 + 50) / 400 = 0.5. The lower bound of 1 avoids a division by
        // zero.
        double back = 1 - double(_refilled + firstDice) / double(std::max<int64_t>(_spent, 1));
        fmt::print("| {} | {} | {} | {}K | {} | {} | {} of {} | {:.2f} |\n    {}\n", day, Throws(), Dice(),
            Money() / 1000, Get<PlayerExperienceManager>().GetExperience(), Get<PlayerModel>().City(), cards,
            album.Config().Cards.Name, back, fmt::join(std::exchange(_new, {}), " "));
        // Shows each day at once, since a long run may take a while.
        std::fflush(stdout);
    }

    static constexpr int64_t firstDice = 50;

    bool _isBold; // bets as much as possible, instead of one die
    // Must stay below `_isBold`, which its initializer reads.
    std::string _folder = std::filesystem::temp_directory_path() / (_isBold ? "bold-weeks" : "careful-weeks");
    // Numbers the current life and names its subfolder.
    int32_t _lives = 0;
    std::optional<Runtime> _runtime;
    std::optional<TestDriver> _player;

    int64_t _spent = 0, _refilled = 0; // dice
    bool _hasNews = false;             // a window has opened
    std::map<std::string, std::string> _keys;
    std::set<std::string> _seen;
    std::vector<std::string> _new;
};

}

// How the game goes on day after day. One day is enough to see that it does; DAYS=21 plays three weeks.
static void PlayDays(benchmark::State& state, bool isBold)
{
    // Without the variable one day is played.
    const char* days = std::getenv("DAYS");
    for (auto _ : state)
        Visitor(isBold).Play(days ? std::atoi(days) : 1);
}
BENCHMARK_CAPTURE(PlayDays, Careful, false)->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(PlayDays, Bold, true)->Unit(benchmark::kSecond)->Iterations(1);
