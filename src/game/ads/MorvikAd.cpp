/*
 * Runs the bird that flies over the board with a rewarded offer on its sign. Signals from windows,
 * advertisements and the board's state lead to Refresh, which updates or ends a flight or starts
 * the wait in Come, or to Leave, which ends both wait and flight. ShowOffer dresses the bird and
 * says whether there is an offer at all. A tap on the bird starts the advertisement for the same
 * placement.
 */
#include "game/ads/MorvikAd.h"

#include "app/kit/GameParamsManager.h"
#include "base/Text.h"
#include "base/Waits.h"
#include "engine/assets/Assets.h"
#include "framework/context/IContext.h"
#include "game/ITutorials.h"
#include "game/board/GameStateManager.h"
#include "game/board/scene/BoardView.h"
#include "game/lobby/GameUIManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/rewards/RewardKind.h"
#include "game/shop/AdsManager.h"
#include "game/shop/GameOffers.h"
#include "ui/windows/ModuleManager.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

namespace {

// It comes while the board waits for the player, who gets for a tap what is on its sign.
class MorvikAdMediator : public Mediator<MorvikAdView> {
    void Bind() override
    {
        _windows->OPEN.Add(this, [this](WindowId window, const AnyWindowData&) {
            constexpr WindowId others[] = {
                WindowId::PoliceWindow, WindowId::CityWindow, WindowId::NewCityWindow};
            if (std::ranges::find(others, window) != std::end(others))
                Leave();
        });
        _windows->CLOSE.Add(this, [this](WindowId) { Refresh(); });
        _ads->REWARDED_LOADED.Add(this, [this](const AdInfo&) { Refresh(); });
        // Only the city sends the bird away. In other states a flying bird stays as long as there
        // is an offer, but a new wait begins only in Idle.
        _states->CHANGE_STATE.Add(this, [this](GameState state) {
            _view->SetState(state == GameState::Idle);
            if (state == GameState::City)
                Leave();
            else
                Refresh();
        });
        if (_tutorials) // it would fly in front of what is explained
            _tutorials->ON_RUN_TUTORIAL.Add(this, [this](TutorialType) { Leave(); });
        _board->touch->ON_SUPER_REWARD_CLICK.Add(this, [this] {
            if (_ui->TakeTap())
                _ads->Watch(OfferPlacement::BoardReward);
        });
    }

    // There may be another offer now, or none.
    void Refresh()
    {
        if (_view->IsUp()) {
            if (!ShowOffer())
                _view->StopFly();
        } else if (_states->Current() == GameState::Idle && !_coming.IsRunning()) {
            // The check of _coming above keeps it to one wait at a time, however many signals
            // arrive meanwhile.
            _coming = Start(Come());
        }
    }

    Routine Come()
    {
        bool isWelcome = false;
        while (!isWelcome) {
            // The delay comes before each attempt. With a delay of 20 seconds, a bird refused at
            // 20 is tried again at 40.
            co_await Seconds(_params->Config().MorvikSpawnDelay);
            // The wait ends here for good; the next Refresh in Idle starts a new one.
            if (_states->Current() != GameState::Idle)
                co_return;
            bool isTaught = _tutorials && _tutorials->IsActive();
            // ShowOffer stands last because it changes the view, which should happen only if
            // nothing else is in the way.
            isWelcome = !isTaught && _queue->MayDisturb(Peace::Pause) && ShowOffer();
        }
        _view->StartFly(_board->camera->Object()->Get<TouchCamera>(), _board->token->GetTransform());
    }

    void Leave()
    {
        // The wait must stop as well, or the bird would come back when its delay is over.
        Stop(_coming);
        _view->HardDespawn();
    }

    bool ShowOffer()
    {
        std::optional<OfferItemInfo> offer = _gameOffers->PresentAd(OfferPlacement::BoardReward);
        if (!offer)
            return false;
        std::vector<Ref<Sprite>> pictures;
        std::string words;
        for (const ItemDefinition& item : offer->Items) {
            const RewardKind* kind = RewardKind::Of(item.Template);
            if (!kind)
                continue;
            // The number of pictures so far is the index that this item's picture is about to get,
            // so the tag must be written before push_back. Skipped items use up no index: if the
            // second of three is unknown, the tags are 0 and 1.
            words += fmt::format("<sprite={}> {} ", pictures.size(), kind->GetWords(*_game, item));
            pictures.push_back(Assets::Load<Sprite>(kind->GetPicture(*_game, item.Template)));
        }
        _view->Wear(offer->Look.PrefabName);
        _view->ShowReward(std::move(pictures), Trim(words));
        return true;
    }

    RoutineHandle _coming;

    Inject<AdsManager> _ads{this};
    Inject<BoardView> _board{this};
    Inject<GameOffers> _gameOffers{this};
    Inject<GameParamsManager> _params{this};
    Inject<GameStateManager> _states{this};
    Inject<GameUIManager> _ui{this};
    Inject<IContext> _game{this};
    Inject<ITutorials> _tutorials{this};
    Inject<WindowsManager> _windows{this};
    Inject<WindowsQueueManager> _queue{this};
};

}

void AddMorvikAd(ModuleManager& modules)
{
    modules.Add<MorvikAdMediator>();
}

bool MorvikAdHideAction::Do()
{
    // Without a board there is nothing to hide, and the action still reports true.
    if (_board)
        _board->mascot->StopFly();
    return true;
}

}
