/*
 * Shows a prize from a tourney in one layout for two occasions. If `Place` is set, the prize is
 * for the final place, and the number stands on the sail; if not, it is for a step, and the sail
 * carries a picture. `Bind` makes that choice for the words and the vibration too. The build
 * functions below draw the scene from back to front, with the boat between rows of waves.
 */
#include "features/tournament/RewardTournamentWindow.h"

#include "app/audio/VibrationHelper.h"
#include "base/Format.h"
#include "engine/assets/LongPhones.h"
#include "engine/ui/SafeArea.h"
#include "game/profile/PlayerInfoManager.h"
#include "game/rewards/CollectMediator.h"
#include "ui/widgets/SpriteManager.h"

namespace Game {

using namespace Placement;

namespace {

// The slots bear the names that the build functions give to their parts, so a rename belongs in
// both places.
class RewardTournamentWindowView : public Component {
public:
    SLOT(Text, title);
    SLOT(LayoutRect, boat); // rocks
    SLOT(Text, description);
    SLOT(Text, place);
    SLOT(Image, picture);
    SLOT(Image, crest);
    SLOT(Image, avatar);
    SLOT(RewardCellsView, rewards);
    SLOT(Button, collect);
};

class RewardTournamentWindowMediator
    : public CollectMediator<RewardTournamentWindowView, RewardTournamentWindowData> {
    void Bind() override
    {
        // Exactly one of the two is active, as they share the middle of the sail.
        SetActive(_view->picture, !_data->Place);
        SetActive(_view->place, bool(_data->Place));
        for (const Ref<Image>& header : {Ref<Image>(_view->picture), Ref<Image>(_view->crest)})
            header->SetSprite(Assets::Load<Sprite>(_data->Look.HeaderImage));
        // At a step the text becomes "0", but it isn't seen, because the place is hidden then.
        _view->place->SetText(Format("{0}", _data->Place.value_or(0)));
        _sprites->Show(_view->avatar, _players->GetMyPlayerInfo().Avatar, "avatar_0");
        Celebrate(_data->Look.Title, "", _data->Items);
        std::string words = _texts->Get(_data->Place ? "TOURNAMENT_POSITION" : "TOURNAMENT_STEP");
        _view->description->SetText(Format(words, _data->Place.value_or(0)));
        // Adds only the vibration to the click. The items themselves were passed on to `Celebrate`
        // above.
        _view->collect->CLICKED.Add(this, [this] {
            VibrationHelper::TriggerPlay(_data->Place ? VibrationTrigger::TourneyPositionRewardsCollect
                                                      : VibrationTrigger::TourneyCheckpointRewardsCollect);
        });
        // Starts tilted to one side, so that the tween swings evenly through upright, from -3 to 3
        // degrees in two seconds and back. From 0 the boat would lean to one side only.
        _view->boat->SetLocalEulerAngles(Axis::Z, -3);
        Tween::Rotate(_view->boat, {0, 0, 3}, 2).With(Ease::InOutSine).BackAndForth();
    }

    Inject<PlayerInfoManager> _players{this};
    Inject<SpriteManager> _sprites{this};
};

// --- The player comes home

void BuildBoat(Build& b)
{
    constexpr Color wood = Color::Hex(0xb8713f);
    b.Panel("mast", Bottom(230).Sized(34, 760), {.color = wood, .corners = 17});
    b.Panel("yard", Top(20).Sized(760, 34), {.color = wood, .corners = 17});
    b.Panel("sail", Top(44).Sized(680, 590), {.color = Theme::cream, .corners = 70, .edge = 16, .shadow = 6},
        [&] {
            b.Panel("stripe", Top(64).Sized(680, 50), {.color = Theme::coral});
            b.Panel("stripe", Bottom(76).Sized(680, 50), {.color = Theme::coral});
            b.Caption("description", Top(128).Sized(500, 80), 72)->SetColor(Theme::softInk);
            b.Caption("place", Centre(0, -40).Sized(560, 420), 300);
            b.Image("picture", Centre(0, -50).Sized(230, 230), "icon_tournament");
        });
    // Built before the hull, which reaches up to 260. The avatar begins at 210, so its lowest 50
    // units are hidden and the player seems to stand in the boat.
    b.Image("avatar", Bottom(210).Moved(270, 0).Sized(260, 260), "avatar_0");
    b.Panel("hull", Bottom().Sized(820, 260), {.color = wood, .corners = 110, .edge = 16}, [&] {
        for (float x : {-260.f, 260.f})
            b.Image("buoy", Centre(x, 0).Sized(110, 110), "race_buoy");
        b.Image("crest", Size(150, 150), "icon_tournament");
    });
    b.Panel("rail", Bottom(216).Sized(900, 70), {.color = Theme::amber, .corners = 35, .edge = 14});
}

// Builds a row of waves: round tops over the water below.
void BuildWaves(Build& b, float height, float shift, const Color& color)
{
    // Tops are 380 wide but only 300 apart, so neighbours overlap by 80 and leave no gaps. Each
    // one's upper edge lies at `height`.
    for (float x = -2400; x <= 2400; x += 300)
        b.Panel("wave", Bottom(height - 380).Moved(x + shift, 0).Sized(380, 380),
            {.color = color, .corners = Theme::round});
    // Its upper edge lies at -1100 + 1020 + `height`, which is 80 below the tops. Neighbouring
    // circles meet about 73 below the tops, so the sky can't show between them and the sea.
    b.Panel("sea", Bottom(-1100).Sized(5000, 1020 + height), {.color = color});
}

void BuildRewardTournamentWindow(Build& b)
{
    b.Panel("sky", Fill(), {.color = Color::Hex(0x8ccbea), .top = Color::Hex(0x4f9fdb)});
    // The sky stays outside this box, so that it fills the whole screen while the content keeps to
    // the safe area.
    b.Box("safe", Fill(), [&] {
         b.Rays("rays", Top(-500).Sized(2600, 2600), Colors::white.WithAlpha(0.16f));
         b.Confetti("confetti");
         b.Box("room", Upright(1080), [&] {
             BuildWaves(b, Tall(760, 970), 0, Color::Hex(0x7fc3da));
             // Comes after the farthest row of waves and before the two nearer ones, which
             // therefore cover its hull. Each nearer row is lower than the one behind it, and the
             // middle one is shifted by 100 so that the tops don't line up.
             b.Box(
                 "boat", Top(Tall(170, 375)).Sized(900, 1110).Scaled(Tall(1, 1.15f)), [&] { BuildBoat(b); });
             BuildWaves(b, Tall(660, 855), 100, Color::Hex(0x4c9bce));
             BuildWaves(b, Tall(560, 740), 0, Color::Hex(0x3a7cbc));
             b.Ribbon("title", Top(40).Sized(840, 150), {}, Theme::grape);
             b.Box("prize", Bottom(Tall(326, 495)).Sized(900, 330).Scaled(Tall(1, 1.15f)),
                 [&] { b.Use<BareRewardCellsView>("rewards", Size(900, 330)); });
             BuildCollectButton(b);
         });
     }).With<SafeArea>();
}

}

void AddRewardTournamentWindow(ModuleManager& modules)
{
    // The window's data type isn't named here: it comes from the mediator's template arguments.
    modules.AddWindow<RewardTournamentWindowMediator>(BuildRewardTournamentWindow);
}

}
