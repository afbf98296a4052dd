/*
 * Puts the event into the game: its manager, analytics, tutorials, views and windows. Two
 * aggregators then offer popups to the queue. The intro one goes through the joined events and
 * offers those that have not been played yet, and the outro one goes through the token resources
 * and offers those whose leftovers can be exchanged.
 */
#include "features/thimbles/Thimbles.h"

#include "features/thimbles/GameThimblesManager.h"
#include "features/thimbles/ThimblesLift.h"
#include "features/thimbles/ThimblesOfferPopup.h"
#include "features/thimbles/ThimblesPopups.h"
#include "features/thimbles/ThimblesWindow.h"
#include "game/lobby/HudItems.h"
#include "game/queue/Aggregators.h"
#include "server/settings/GameSettingsManager.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

namespace {

class ThimblesIntroAggregator : public BaseAggregator {
    void Aggregate() override
    {
        for (const auto& thimble : _thimbles->GetThimbles()) {
            // Only an event without a single play gets an intro, and only while its button is in
            // the HUD to lead there later. The expiry time is both what the limit is kept for and
            // what the window is queued with.
            if (thimble.PlaysCount == 0 && _hudItems->HasButton(FeatureType::Thimbles) &&
                ApplyLimit(thimble.ExpiresAt.ToUnixSeconds()))
                AddWindow(EventThimblesIntroPopupData{.EventKey = std::string(thimble.EventKey)},
                    thimble.ExpiresAt.ToUnixSeconds());
        }
    }

    Inject<GameThimblesManager> _thimbles{this};
    Inject<HudItemsManager> _hudItems{this};
};

// Exchanges the tokens that are left of an event.
class ThimblesOutroAggregator : public BaseAggregator {
    void Aggregate() override
    {
        for (const auto& resource : _settings->Get<Profile::EventResourceScopeDto>().Items) {
            if (_thimbles->CanExchange(resource.Key))
                AddWindow(EventThimblesConversionPopupData{.ResourceKey = std::string(resource.Key)});
        }
    }

    Inject<GameSettingsManager> _settings{this};
    Inject<GameThimblesManager> _thimbles{this};
};

}

void InstallThimbles(IContext& game)
{
    game.Install<GameThimblesManager>();
    InstallThimblesAnalytics(game);
    InstallThimblesTutorials(game);
    AddThimblesLift(Views::Get());
    AddThimblesWindow(*game.Get<ModuleManager>());
    AddThimblesPopups(*game.Get<ModuleManager>());
    AddThimblesOfferPopup(*game.Get<ModuleManager>());
    auto& aggregators = *game.Get<Aggregators>();
    // Each aggregator is registered under the id of the window that it adds, so the two must
    // change together.
    aggregators.Add<ThimblesOutroAggregator>(EventThimblesConversionPopupData::Id());
    aggregators.Add<ThimblesIntroAggregator>(EventThimblesIntroPopupData::Id());
}

}
