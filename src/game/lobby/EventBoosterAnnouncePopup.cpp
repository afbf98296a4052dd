/*
 * Explains one kind of booster in a popup: a picture that may move, a title, a description with
 * the numbers filled in, and a row with a timer for each booster of that kind. The list of
 * boosters is fetched when the window opens and again at each change. The window closes itself
 * when the list is empty or another booster has moved to the front. A tick each second renews the
 * timers.
 */
#include "game/lobby/EventBoosterAnnouncePopup.h"

#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "framework/application/TimerManager.h"
#include "game/items/BoosterKind.h"
#include "game/items/GameBoosterManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class BoosterRow : public Component {
public:
    SLOT(Image, picture);
    SLOT(Text, timer);
};

class EventBoosterAnnouncePopupView : public Component {
public:
    SLOT(Image, picture);
    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(LayoutRect, boosters); // the one that works comes first
    TEMPLATE(BoosterRow, row);
    SLOT(Button, go);
};

// How the picture can move, if its settings name one of these.
struct Motion {
    std::string_view name;
    Tween (*begin)(const Ref<Image>& picture);
};
// Looked up by the name in the booster's definition; a name that isn't here leaves the picture
// still. Each entry only starts one tween, and ShowPicture adds the easing and the way back. That
// is why "rock" first turns the picture to -8 degrees: going to 8 and back then swings it evenly
// around upright.
constexpr std::array<Motion, 3> motions{{
    {"rock",
        [](const Ref<Image>& picture) {
            picture->GetTransform()->SetLocalEulerAngles({0, 0, -8});
            return Tween::Rotate(picture, {0, 0, 8}, 0.9f);
        }},
    {"pulse", [](const Ref<Image>& picture) { return Tween::Scale(picture, 1.12f, 0.6f); }},
    {"flip", [](const Ref<Image>& picture) { return Tween::Scale(picture, {-1, 1, 1}, 0.7f); }},
}};

class EventBoosterAnnouncePopupMediator
    : public WindowMediator<EventBoosterAnnouncePopupView, EventBoosterAnnouncePopupData> {
    void Bind() override
    {
        _shown = _boosters->GetBoosters(_data->Kind);
        // Everything below reads _shown[0], so an empty list must end here.
        if (_shown.empty())
            return Close();
        ShowPicture();
        _view->title->SetText(_texts->Get(BoosterKind::Of(_shown[0]).Title));
        _view->description->SetText(Describe());
        _view->go->CLICKED.Add(this, &EventBoosterAnnouncePopupMediator::Close);
        _boosters->CHANGE_STATE.Add(this, [this] {
            auto boosters = _boosters->GetBoosters(_data->Kind);
            // The title and description belong to the first booster. As long as its key is the
            // same they stay right, and only the picture and rows are renewed; with another key
            // the window closes instead of changing its subject.
            if (boosters.empty() || boosters[0]->BoosterKey != _shown[0]->BoosterKey)
                return Close();
            _shown = boosters;
            ShowPicture();
            ShowRows();
        });
        _timer->ONE_SECOND_TICK.Add(this, &EventBoosterAnnouncePopupMediator::ShowTimes);
        ShowRows();
    }

    void ShowPicture()
    {
        const auto& definition = *_boosters->FindDefinition(_shown[0]->BoosterKey);
        // The picture depends on the length of the list too, so it is chosen again whenever the
        // list changes.
        _view->picture->SetSprite(
            Assets::Load<Sprite>(std::string(AnnouncedPictureOf(definition, _shown.size()))));
        const Motion* motion = FindBy(motions, &Motion::name, definition->SpineAnimationName);
        // ShowPicture runs again at each change, but the motion repeats by itself and must start
        // only once. The flag is set only after a motion was found, because && skips the exchange
        // otherwise.
        if (motion && !std::exchange(_isMoving, true))
            motion->begin(_view->picture).With(Ease::InOutSine).BackAndForth();
    }

    void ShowRows()
    {
        // The rows are made anew rather than matched with the old ones, so that row i always
        // belongs to booster i.
        for (const Ref<BoosterRow>& row : std::exchange(_rows, {}))
            Destroy(row->Object());
        for (const Poly<Booster>& booster : _shown) {
            _rows.push_back(Clone(_view->row, _view->boosters->Object()));
            _rows.back()->picture->SetSprite(PictureOf(booster));
        }
        // Fills the new timers at once; otherwise they would show the template's text until the
        // next tick.
        ShowTimes();
    }

    // Fills the kind's text with the time of free rolls, or with the factor. Boosted points have a colour, in
    // which the text can have words of its own, too.
    std::string Describe() const
    {
        std::string key = BoosterKind::Of(_shown[0]).Description;
        if (_shown[0].Is<UnlimitedDicesBooster>()) {
            int32_t seconds = FreeSeconds(), minutes = seconds / 60;
            // Minutes are used only if they come out even. 300 seconds give "_MINS" with 5, 60
            // give "_MIN" with 1, and 90 give "_SEC" with 90. 0 also ends here, as "_SEC" with 0.
            if (seconds % 60 != 0 || minutes == 0)
                return Format(_texts->Get(key + "_SEC"), seconds);
            return Format(_texts->Get(key + (minutes == 1 ? "_MIN" : "_MINS")), minutes);
        }
        const auto& definition = *_boosters->FindDefinition(_shown[0]->BoosterKey);
        std::string tint, end;
        if (const auto* points = definition.As<Profile::CheckPointsMultiplierBoosterDefinitionDto>();
            points && !points->PackColor.empty()) {
            // The colour is written without its #, which is added here. For other boosters, or
            // without a colour, both tags stay empty and the text keeps its own colour.
            tint = Format("<color=#{0}>", points->PackColor);
            end = "</color>";
        }
        // In the text {0} is the sign, already coloured, while {1} and {2} open and close the same
        // colour around words that the translation chooses.
        return Format(_texts->Get(key), tint + SignOf(_shown[0], *definition) + end, tint, end);
    }

    Ref<Sprite> PictureOf(const Poly<Booster>& booster) const
    {
        return Assets::Load<Sprite>(
            std::string((*_boosters->FindDefinition(booster->BoosterKey))->RewardIconName));
    }

    // Returns for how long a golden die lets the player throw for free.
    int32_t FreeSeconds() const
    {
        // The duration comes from the engine's settings, matched by type and by the booster's key.
        // Without a match the result is 0.
        for (const auto& settings : _boosters->GetEngineConfig()) {
            const auto* free = settings.As<Board::EngineBoosterUnlimitedDicesDto>();
            if (free && free->Key == _shown[0]->BoosterKey)
                return int32_t(free->Duration.TotalSeconds());
        }
        return 0;
    }

    void ShowTimes()
    {
        // Needs as many entries in _shown as there are rows. Where _shown is replaced, ShowRows
        // follows before the next tick can come.
        for (size_t i = 0; i < _rows.size(); ++i)
            _rows[i]->timer->SetText(_boosters->GetBoosterTimerText(_shown[i]));
    }

    // The first one gives the picture, title and description; it exists for as long as the window
    // stays open after Bind.
    List<Poly<Booster>> _shown;
    bool _isMoving = false;
    std::vector<Ref<BoosterRow>> _rows;

    Inject<GameBoosterManager> _boosters{this};
    Inject<ITimer> _timer{this};
    Inject<LocalizationManager> _texts{this};
};

void BuildEventBoosterAnnouncePopup(Build& b)
{
    b.Popup([&] {
        b.CloseButton();
        b.Image("picture", Size(300, 300), "booster_dice");
        b.Caption("title", Size(740, 100), 84);
        b.Text("description", {});
        b.Column("boosters", {});
        b.Answers([&] { b.Button("go", {}, "OK", Theme::yesButton); });
    });
    // The template of a row sleeps beside the popup's content; ShowRows puts the clones into the
    // "boosters" column.
    b.Sleeping<BoosterRow>("row", Size(360, 90), Theme::well, [&] {
        b.Image("picture", Left(30).Sized(64, 64), "booster_dice");
        b.Caption("timer", Right(30).Sized(220, 70), Theme::buttonSize);
    });
}

}

void AddEventBoosterAnnouncePopup(ModuleManager& modules)
{
    modules.AddWindow<EventBoosterAnnouncePopupMediator>(BuildEventBoosterAnnouncePopup);
}

}
