#include "game/checkpoints/CheckpointsEventInfoPopup.h"

#include "app/helpers/PriceFormat.h"
#include "app/helpers/StringExtension.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "framework/application/TimerManager.h"
#include "game/board/GameMultiplierManager.h"
#include "game/checkpoints/GameCheckPointsManager.h"
#include "game/items/GameBoosterManager.h"
#include "game/lobby/BoosterPill.h"
#include "game/lobby/GameCheckPointsView.h"
#include "ui/core/GameTooltipsManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;
using Board::EventPointSourceType;

namespace {

// A source of points. Sources that this version doesn't know are left out.
struct Source {
    EventPointSourceType type;
    const char* title;
    const char* picture;
};
const Source sources[] = {
    {EventPointSourceType::ShutDown, "EVENT_01_ATTACK", "icon_attack"},
    {EventPointSourceType::BankHeist, "EVENT_01_ROB", "icon_heist"},
};

struct CheckpointsEventInfoItemView : Component {
    SLOT(Image, picture);
    SLOT(Text, words);
    SLOT(Text, points);
};

class CheckpointsEventInfoPopupView : public Component {
public:
    SLOT(GameCheckPointsView, panel);
    SLOT(Column, ways);
    TEMPLATE(CheckpointsEventInfoItemView, way);
    SLOT(Text, multiplier);
};

class CheckpointsEventInfoPopupMediator
    : public WindowMediator<CheckpointsEventInfoPopupView, CheckpointsEventInfoPopupData> {
    void Bind() override
    {
        _timer->ONE_SECOND_TICK.Add(this, [this, event = _checkPoints->GetState()->MilestoneRootKey] {
            if (!_checkPoints->IsActive(event))
                Close();
        });
        // Leads back to the fair.
        _view->panel->button->CLICKED.Add(this, &CheckpointsEventInfoPopupMediator::Close);
        auto booster = _view->Object()->FindBelow<BoosterPillView>();
        booster->button->CLICKED.Add(this, [this, booster] { Explain(*booster); });
        _view->multiplier->SetText(Format("×{0}", _multiplier->CurrentMultiplier()) +
                                   (_multiplier->IsMaxMultiplier() ? " " + _texts->Get("MAX") : ""));
        _boosters->CHANGE_STATE.Add(this, &CheckpointsEventInfoPopupMediator::ShowWays);
        ShowWays();
    }

    void ShowWays()
    {
        const auto* visual = _checkPoints->GetVisualConfig();
        const auto* settings = _checkPoints->GetEngineConfig();
        if (!visual || !settings)
            return Close();
        DestroyChildren(_view->ways->Object());
        Add(visual->ObjectPrefab, "EVENT_01_VISIT", settings->ObjectPoints);
        for (const auto& paying : settings->AdditionalSources) {
            auto source = std::ranges::find(sources, paying.Source, &Source::type);
            if (source != std::end(sources))
                Add(source->picture, source->title, paying.Points);
        }
    }

    void Explain(const BoosterPillView& pill)
    {
        if (auto booster = _boosters->GetActive<CheckPointsMultiplierBooster>())
            _tooltips->ShowTooltip(
                {.Target = pill.Object()}, Format(_texts->Get("TLB_NOW_EARN_X"), booster->Multiplier));
    }

    void Add(const std::string& picture, const char* title, int64_t points)
    {
        Ref<CheckpointsEventInfoItemView> way = Clone(_view->way, _view->ways->Object());
        way->picture->SetSprite(Assets::Load<Sprite>(picture));
        way->words->SetText(_texts->Get(title));
        int64_t boosted = _checkPoints->Boost(points);
        way->points->SetText("+" + PriceFormat::Format(boosted, 20));
        if (const auto* booster = _checkPoints->GetBooster())
            way->points->SetColor(StringExtension::TryParseColor(booster->PackColor).value_or(Theme::grape));
    }

    Inject<GameBoosterManager> _boosters{this};
    Inject<GameCheckPointsManager> _checkPoints{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<GameTooltipsManager> _tooltips{this};
    Inject<ITimer> _timer{this};
    Inject<LocalizationManager> _texts{this};
};

void BuildCheckpointsEventInfoPopup(Build& b)
{
    b.Popup([&] {
        b.Title("EVENT_01_HOW", Theme::coral);
        b.CloseButton();
        b.Box("place", Size(760, 190), [&] { b.Use<GameCheckPointsView>("panel", Bottom(40)); });
        b.Sleeping<CheckpointsEventInfoItemView>("way", Size(760, 130), Theme::row, [&] {
            b.Image("picture", Left(30).Sized(90, 90), "event_object_balloon");
            b.Text("words", Left(150).Sized(440, 100));
            b.Caption("points", Right(30).Sized(130, 80), Theme::buttonSize);
        });
        b.Column("ways", {})->SetSpacing(Theme::gap);
        b.Text("bet", {}, Theme::textSize, "EVENT_01_BET");
        b.Panel("pill", Size(300, 90), Theme::ribbon,
            [&] { b.Caption("multiplier", Stretch(10, 4, 10, 14), Theme::buttonSize); });
    });
}

}

void AddCheckpointsEventInfoPopup(ModuleManager& modules)
{
    modules.AddWindow<CheckpointsEventInfoPopupMediator>(BuildCheckpointsEventInfoPopup);
}

}
