/*
 * Lists the missions of the chosen span and lets the player claim the finished ones.
 * BuildMissionsWindow lays out the elements under the names that the slots and the row template
 * carry, and the mediator fills them from Town. A claim changes Town, whose CHANGED event rebuilds
 * the rows, and after that the reward popup opens.
 */
#include "preview/MissionsWindow.h"

#include "base/Format.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "preview/RewardPopup.h"
#include "preview/Town.h"
#include "ui/windows/WindowMediator.h"

namespace Preview {

using namespace Placement;

namespace {

class MissionRow : public Component {
public:
    SLOT(Image, picture);
    SLOT(Text, title);
    SLOT(ProgressBar, progress);
    SLOT(Text, prize);
    SLOT(Button, claim);

    void Show(const Mission& mission)
    {
        picture->SetSprite(Assets::Load<Sprite>(mission.picture));
        title->SetText(mission.title);
        progress->Show(mission.done, mission.goal);
        prize->SetText(Format("🎲 {0}", mission.dice));
        // The prize and the claim button share the right end of the row, so exactly one of them is
        // active: 20 of 20 shows the button, 2 of 3 the prize.
        SetActive(prize, !mission.IsDone());
        SetActive(claim, mission.IsDone());
        Object()->Get<Image>()->SetBorder(mission.IsDone() ? 6 : 0, Theme::leaf);
    }
};

class MissionsView : public Component {
public:
    SLOT(Tabs, spans);
    SLOT(ScrollView, list);
    TEMPLATE(MissionRow, row);
};

class MissionsMediator : public WindowMediator<MissionsView, MissionsData> {
    void Bind() override
    {
        _view->spans->CHOSEN.Add(this, [this](int32_t) { ShowRows(); });
        // Claim relies on this to refresh the list, as it does not call ShowRows itself.
        _town->CHANGED.Add(this, &MissionsMediator::ShowRows);
        ShowRows();
    }

    void ShowRows()
    {
        Ref<SceneObject> list = _view->list->content->Object();
        // The rows are cloned anew each time, so the old ones must go first or the missions would
        // appear twice.
        DestroyChildren(list);
        int32_t span = _view->spans->Chosen();
        for (size_t i = 0; i < _town->Missions(span).size(); ++i) {
            Ref<MissionRow> row = Clone(_view->row, list);
            row->Show(_town->Missions(span)[i]);
            // The handler keeps the position in the list, which holds only until a mission is
            // erased: after claiming 0, the former 1 is 0. Rebuilding on CHANGED keeps the
            // positions right.
            row->claim->CLICKED.Add(this, [this, span, i] { Claim(span, i); });
        }
    }

    void Claim(int32_t span, size_t mission)
    {
        // Read before Town::Claim erases the mission; afterwards the same index would mean the
        // next one or none.
        RewardData reward{.Title = "Mission done!", .Dice = _town->Missions(span)[mission].dice};
        _town->Claim(span, mission);
        _windows->Open(std::move(reward));
    }

    Inject<Town> _town{this};
};

void BuildMissionsWindow(Build& b)
{
    b.Window(Size(980, 1440), [&] {
        b.Title("Missions");
        b.CloseButton();
        b.Tabs("spans", Top(120).Sized(900, 100), {"Today", "This week"});
        b.Scroll("list", Stretch(40, 244, 40, 150));
        b.Sleeping<MissionRow>("row", Size(900, 186), Theme::row, [&] {
            b.Image("picture", Left(36).Sized(120, 120));
            b.Caption("title", Left(180).Moved(0, 34).Sized(440, 60));
            b.Progress("progress", Left(180).Moved(0, -32));
            b.Caption("prize", Right(36).Sized(220, 60));
            b.Button("claim", Right(28).Sized(240, 110), "CLAIM", Theme::yesButton);
        });
        b.Text("hint", Bottom(70), Theme::textSize, "New missions in 7 h 12 m");
    });
}

}

void AddMissionsWindow(ModuleManager& modules)
{
    modules.AddWindow<MissionsMediator>(BuildMissionsWindow);
}

}
