/*
 * Lists what brings points in one tourney and shows the bet that multiplies them. `Bind` looks the
 * tourney up by its id, clones a row for each titled group and each task into one column, and
 * hands the rows to `PopUp`, which lets them grow one by one. The rows are made once, from the
 * settings at that moment; a later change of settings can close the popup but doesn't redraw it.
 */
#include "features/tournament/TournamentInfoPopup.h"

#include "app/audio/AudioHelper.h"
#include "app/helpers/GameActionTypeHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "base/Format.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "features/tournament/TourneysManager.h"
#include "game/board/GameMultiplierManager.h"
#include "ui/widgets/SpriteManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

// `AddTask` sets every one of these slots on each clone, so a new slot needs its line there.
class TournamentInfoItemTaskView : public Component {
public:
    SLOT(Image, iconBack);
    SLOT(Image, icon);
    SLOT(Image, bubble); // only where the bet counts
    SLOT(Text, multiplier);
    SLOT(Text, words);
    SLOT(Text, points);
    SLOT(Image, point);
};

class TournamentInfoGroupView : public Component {
public:
    SLOT(Image, titleBack);
    SLOT(Text, groupTitle);
};

class TournamentInfoPopupView : public Component {
public:
    SLOT(Text, title);
    SLOT(Column, tasks);
    TEMPLATE(TournamentInfoItemTaskView, task);
    TEMPLATE(TournamentInfoGroupView, group);
    SLOT(Text, bet);
};

class TournamentInfoPopupMediator : public WindowMediator<TournamentInfoPopupView, TournamentInfoPopupData> {
    void Bind() override
    {
        auto tourney = _tourneys->GetVisualInfo(_data->TourneyId);
        if (!tourney)
            return Close();
        const TourneyCustomData& custom = tourney->CustomData;
        _view->title->SetText(_texts->Get(custom.Title));
        // Holds both kinds of row under their common base. The order of adding is the order in
        // which `PopUp` shows them.
        std::vector<Ref<Component>> rows;
        for (const TourneyCustomTaskGroupData& group : custom.TaskGroups) {
            // A group without a title gets no row of its own, and its tasks follow directly on
            // those of the group before.
            if (!group.Title.empty())
                rows.push_back(AddTitle(group));
            for (const TourneyCustomTaskData& task : group.Tasks)
                rows.push_back(AddTask(*tourney, group, task));
        }
        // This setting covers the whole tourney, while the bubble on a task's icon follows the
        // setting of its group. One can be on without the other.
        SetActive(_view->bet, custom.TasksMultiplier);
        _view->bet->SetText(Format(_texts->Get("TOURNAMENT_BET"), _multiplier->CurrentMultiplier()));
        // Asks for the tourney again by its id instead of keeping the one found above, which
        // belongs to this call.
        _tourneys->ON_SETTINGS_CHANGED.Add(this, [this] {
            if (!_tourneys->GetVisualInfo(_data->TourneyId))
                Close();
        });
        Start(PopUp(rows));
    }

    Ref<Component> AddTitle(const TourneyCustomTaskGroupData& group)
    {
        Ref<TournamentInfoGroupView> row = Clone(_view->group, _view->tasks->Object());
        _sprites->Show(row->titleBack, group.TitleBack);
        row->groupTitle->SetText(_texts->Get(group.Title));
        if (!group.TitleBack.empty())
            row->groupTitle->SetColor(Colors::white); // the picture has a colour of its own
        return row;
    }

    Ref<Component> AddTask(const TourneyVisualInfo& tourney, const TourneyCustomTaskGroupData& group,
        const TourneyCustomTaskData& task)
    {
        Ref<TournamentInfoItemTaskView> row = Clone(_view->task, _view->tasks->Object());
        // Rules are matched by the number of the action type. A task that no rule pays for stays
        // in the list and counts as 0 points.
        const auto* paying =
            FindBy(tourney.Terms.Rules.ActionPoints, &TourneysActionPoint::Key, int32_t(task.Type));
        _sprites->Show(row->iconBack, group.IconBack);
        row->icon->SetSprite(Assets::Load<Sprite>(group.Icon));
        SetActive(row->bubble, group.GroupMultiplier);
        // The colour tells whether the bet can still be raised: grape at the highest multiplier,
        // coral below it.
        row->bubble->SetColor(_multiplier->IsMaxMultiplier() ? Theme::grape : Theme::coral);
        row->multiplier->SetText(Format("×{0}", _multiplier->CurrentMultiplier()));
        row->words->SetText(GameActionTypeHelper::GetTitleText(_texts->Get(task.Title), task.Type, 0));
        row->points->SetText("+" + PriceFormat::Format(paying ? int64_t(paying->Factor) : 0, 4));
        row->point->SetSprite(Assets::Load<Sprite>(tourney.CustomData.IconImage));
        return row;
    }

    // Takes the rows by value, since it goes on after `Bind` has returned and its vector is gone.
    static Routine PopUp(std::vector<Ref<Component>> rows)
    {
        // All rows shrink before the first wait, or they would be seen at full size and then
        // vanish.
        for (const Ref<Component>& row : rows)
            row->GetTransform()->SetLocalScale({});
        co_await Seconds(0.2);
        // A row starts every 0.1 seconds but takes 0.3 to grow, so about three grow at the same
        // time. After the first pause of 0.2 seconds, the first row starts at 0.3 and the fifth at
        // 0.7.
        for (const Ref<Component>& row : rows) {
            co_await Seconds(0.1);
            AudioHelper::TriggerPlay(AudioTrigger::TournamentLabel);
            Tween::Scale(row, 1, 0.3f).With(Ease::OutBack);
        }
    }

    Inject<GameMultiplierManager> _multiplier{this};
    Inject<LocalizationManager> _texts{this};
    Inject<SpriteManager> _sprites{this};
    Inject<TourneysManager> _tourneys{this};
};

void BuildTournamentInfoPopup(Build& b)
{
    b.Popup([&] {
        b.Title({}, Theme::grape);
        b.CloseButton();
        b.Text("how", {}, Theme::textSize, "TOURNAMENT_HOW");
        // The pattern that `AddTask` clones. Pictures and words given here are replaced on each
        // clone.
        b.Sleeping<TournamentInfoItemTaskView>("task", Size(760, 130), Theme::row, [&] {
            b.Panel("iconBack", Left(20).Sized(110, 110), {});
            b.Image("icon", Left(30).Sized(90, 90), "icon_start");
            Plate sticker{.color = Theme::coral, .corners = 28, .shadow = 4};
            b.Panel("bubble", Corner(Edge::Right, Edge::Top, -22, -24).Sized(96, 58), sticker,
                [&] { b.Caption("multiplier", Stretch(8, 2, 8, 4), 42)->SetColor(Colors::white); });
            b.Text("words", Left(150).Sized(380, 100));
            b.Caption("points", Right(110).Sized(120, 80), Theme::buttonSize);
            b.Image("point", Right(30).Sized(70, 70), "race_buoy");
        });
        b.Sleeping<TournamentInfoGroupView>("group", Size(760, 70), [&] {
            b.Panel("titleBack", Fill(), {});
            b.Caption("groupTitle", Fill());
        });
        b.Column("tasks", {})->SetSpacing(Theme::gap);
        // Comes after the column, so the bet stands below the tasks however many there are.
        b.Text("bet", {});
    });
}

}

void AddTournamentInfoPopup(ModuleManager& modules)
{
    modules.AddWindow<TournamentInfoPopupMediator>(BuildTournamentInfoPopup);
}

}
