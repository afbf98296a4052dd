/*
 * Adds two buttons, one that finishes the tutorials and one that starts the game anew with the
 * other set of them. The choice between the sets is kept in the preferences and read in
 * Initialize, so it takes effect only when the cheats are set up again; BeginAnewWith therefore
 * stores it first and then runs the reset.
 */
#include "app/states/AppStateManager.h"
#include "devtools/cheats/Cheats.h"
#include "features/tutorial/OlderTutorials.h"
#include "features/tutorial/TutorialManager.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/items/InventoryManager.h"

namespace Game {

namespace {

constexpr std::string_view olderKey = "cheat_older_tutorials";
constexpr int64_t missingMoney = 25'000; // the third house of the older ones costs more than a new player has

class TutorialCheats : public Cheats {
    void Initialize() override;
    std::vector<Cheat> GetRows() override;

    Routine FinishTutorials();
    void BeginAnewWith(bool older);
    // Without a stored choice this reads 0, which means today's tutorials.
    bool AreOlder() const { return _prefs->Get(olderKey, 0) == 1; }

    Inject<AppStateManager> _appStates{this};
    Inject<InventoryManager> _inventory{this};
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<TutorialManager> _tutorials{this};
};

void TutorialCheats::Initialize()
{
    Cheats::Initialize();
    AddConfig<TutorialConfig>("tutorial_config");
    // The config above is added for both sets; what follows is for the older ones alone.
    if (!AreOlder())
        return;
    TellOlderTutorials(*_tutorials);
    _tutorials->TUTORIAL_ANALYTICS_STEP.Add(
        this, [this](TutorialType tutorial, int32_t step, const std::string&) {
            if (tutorial == TutorialType::Main && step == 10) // the first words
                _inventory->AddItem(MoneyItem(), missingMoney);
        });
}

std::vector<Cheat> TutorialCheats::GetRows()
{
    using enum CheatCategory;
    using enum CheatPlace;
    // The label offers the set not in use. With nothing stored it names the older ones, and the
    // button then stores 1.
    std::string other = AreOlder() ? "Begin anew with today's tutorials" : "Begin anew with older tutorials";
    return {{Common, Everywhere, "Finish Tutorial", CheatButton{[this] { Start(FinishTutorials()); }}},
        {Common, Offline, other, CheatButton{[this] { BeginAnewWith(!AreOlder()); }}}};
}

Routine TutorialCheats::FinishTutorials()
{
    // The restart has to wait until all tutorials are finished.
    co_await _tutorials->FinishAll();
    _appStates->SwitchToState(AppState::Restart);
}

void TutorialCheats::BeginAnewWith(bool older)
{
    _prefs->SetAsync(olderKey, int32_t(older));
    // The other cheat is picked by this text, so the two must be changed together.
    _panel->Run("Reset state & reload game");
}

}

void InstallTutorialCheats(IContext& game)
{
    game.Install<TutorialCheats>();
}

}
