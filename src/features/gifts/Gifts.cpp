/*
 * Brings gifts into the game. The aggregator asks GameGiftManager for the available gifts and adds
 * one letter window, which starts by itself, for each of them. A second manager listens to opening
 * windows and notes in the report which timed gift a letter carries.
 */
#include "features/gifts/Gifts.h"

#include "features/analytics/WindowAnalytics.h"
#include "features/gifts/GameGiftManager.h"
#include "features/gifts/GiftLetterWindow.h"
#include "game/queue/Aggregators.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

namespace {

class GiftLetterAggregator : public BaseAggregator {
    void Aggregate() override
    {
        for (const GiftInfo& gift : _gifts->GetAvailableGifts())
            AddWindow(GiftLetterWindowData{.Gift = gift}).AutoStart = true;
    }

    Inject<GameGiftManager> _gifts{this};
};

// Adds to the report of a letter which gift it brings.
class GiftAnalytics : public Manager {
    void Initialize() override
    {
        Manager::Initialize();
        // Without WindowAnalytics there is nothing to add to, and the gifts work all the same.
        if (!_windows)
            return;
        _windows->POPUP_OPENS.Add(this, [](PopupShowEvent& event, const AnyWindowData& window) {
            auto letter = window.As<GiftLetterWindowData>();
            // Rewards have no GiftKey and are passed over. A gift "spring" for the segment "new"
            // is reported as "spring_new".
            if (letter && !letter->Gift.GiftKey.empty())
                event.TriggerSourceDetails =
                    fmt::format("{}_{}", letter->Gift.GiftKey, letter->Gift.SegmentKey);
        });
    }

    Inject<WindowAnalytics> _windows{this};
};

}

void InstallGifts(IContext& game)
{
    game.Install<GameGiftManager>();
    game.Install<GiftAnalytics>();
    AddGiftLetterWindow(*game.Get<ModuleManager>());
    game.Get<Aggregators>()->Add<GiftLetterAggregator>(GiftLetterWindowData::Id());
}

}
