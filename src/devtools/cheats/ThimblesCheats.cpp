/*
 * Opens the thimbles windows, and first sees to it that there is an event to show. The window
 * openers share BeginCups, which returns the key of the running event or starts one from the
 * settings; only the offer popup does without it. The conversion popup goes further and ends the
 * event again, so the next opener that calls BeginCups has to start a new one.
 */
#include "clients/profile/SettingsScopes.h"
#include "devtools/cheats/Cheats.h"
#include "features/thimbles/GameThimblesManager.h"
#include "features/thimbles/ThimblesOfferPopup.h"
#include "features/thimbles/ThimblesPopups.h"
#include "features/thimbles/ThimblesWindow.h"
#include "game/items/InventoryManager.h"
#include "game/shop/GameOffers.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

namespace {

class ThimblesCheats : public Cheats {
    void Initialize() override
    {
        Cheats::Initialize();
        // BeginCups is called inside the lambda, so the key is that of the event on at that
        // moment, not at Initialize.
        AddWindow([this] { return EventThimblesWindowData{.EventKey = BeginCups()}; });
        AddWindow([this] { return EventThimblesIntroPopupData{.EventKey = BeginCups()}; });
        AddWindow([this] { return EventThimblesCheckpointsPopupData{.EventKey = BeginCups()}; });
        auto outro = [this] {
            // The order matters: BeginCups makes sure of an event whose resource keys can be read,
            // the tokens are added, and only then is the state replaced by an empty one.
            return OfFirst(_thimbles->GetEvent(BeginCups()).ResourceKeys, [this](const String& token) {
                _inventory->AddItem(EventResourceItemTemplate{.ResourceKey = token}, 10);
                _thimbles->SetState(Profile::ThimblesState()); // the events end, and some tokens are left
                return EventThimblesConversionPopupData{.ResourceKey = token};
            });
        };
        AddWindow(outro, CheatPlace::Offline); // a service knows of no such tokens
        AddWindow([this]() -> std::optional<EventThimblesOfferPopupData> {
            auto tokens = _gameOffers->GetOffer("cups_tokens", true);
            // A catalogue without this offer gives no data.
            if (!tokens)
                return {};
            EventThimblesOfferPopupData popup;
            popup.Offer = *tokens;
            popup.From.Placement = OfferPlacement::MainScreen;
            popup.EventEnd = After(hour);
            return popup;
        });
    }

    // Begins an event with thimbles if none is on.
    std::string BeginCups()
    {
        const auto& events = _settings->Get<Profile::ThimbleEventScopeDto>().Items;
        // The settings need an event with a segment, as the thimble takes the keys of both. A
        // running event is left as it is.
        if (_thimbles->GetThimbles().empty() && !events.empty() && !events[0].Segments.empty())
            _thimbles->SetState(Profile::ThimblesState{.Thimbles = {Profile::MakeThimble(events[0].Key,
                                                           events[0].Segments[0].SegmentKey, After(hour))}});
        // Read again, because SetState above may have changed the list. It is still empty if the
        // settings had no fitting event, and the key is then empty too.
        const auto& thimbles = _thimbles->GetThimbles();
        return thimbles.empty() ? "" : thimbles[0].EventKey;
    }

    Inject<GameOffers> _gameOffers{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameThimblesManager> _thimbles{this};
    Inject<InventoryManager> _inventory{this};
};

}

void InstallThimblesCheats(IContext& game)
{
    game.Install<ThimblesCheats>();
}

}
