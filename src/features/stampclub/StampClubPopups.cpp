/*
 * Builds and registers the stamp club's three popups: one says that it is over, one pays for
 * leftover balls and one explains the rules. The first two each pair a view and a mediator with a
 * build function, and AddStampClubPopups joins them. The third needs only texts and icons, so the
 * shared info popup serves it.
 */
#include "features/stampclub/StampClubPopups.h"

#include "features/stampclub/StampCardView.h"
#include "game/rewards/CollectMediator.h"
#include "ui/popups/InfoPopup.h"

namespace Game {

using namespace Placement;

namespace {

// --- The end

class EventStampClubEndPopupView : public Component {
public:
    SLOT(Button, ok);
};

// There is nothing to hand over here, so the button just closes the popup.
class EventStampClubEndPopupMediator
    : public WindowMediator<EventStampClubEndPopupView, EventStampClubEndPopupData> {
    void Bind() override { _view->ok->CLICKED.Add(this, &EventStampClubEndPopupMediator::Close); }
};

void BuildEndPopup(Build& b)
{
    b.Popup([&] {
        b.Title("STAMP_CLUB_END", Theme::coral);
        b.Panel("sky", Size(740, 480), {.color = Color::Hex(0x67a9e0), .corners = 36}, [&] {
            b.Rays("light", Size(740, 480), Colors::white.WithAlpha(0.15f));
            b.Panel("card", Size(560, 390).Turned(-4), StampCardView::paper, [&] {
                // Two rows of three. Ball 4 has column 4 % 3 - 1 = 0 and row 4 / 3 = 1, so it sits
                // at x 0, y 84 - 168 = -84. The division must stay in integers to give whole rows.
                for (int32_t i = 0; i < 6; ++i)
                    b.Image("ball", Centre(float(i % 3 - 1) * 164, 84 - float(i / 3) * 168).Sized(140, 140),
                        fmt::format("stamp_club_ball_icon_{:02}", i + 1));
            });
        });
        b.Text("words", {}, Theme::textSize, "STAMP_CLUB_END_TEXT");
        b.Answers([&] { b.Button("ok", {}, "OK", Theme::yesButton); });
    });
}

// --- What is left

class EventStampClubConversionPopupView : public Component {
public:
    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(Image, banner);
    SLOT(RewardCellsView, rewards);
    SLOT(Button, collect);
};

class EventStampClubConversionPopupMediator
    : public CollectMediator<EventStampClubConversionPopupView, EventStampClubConversionPopupData> {
    void Bind() override
    {
        // This check must come first, since the picture is chosen by Items[0].
        if (_data->Items.empty())
            return Close();
        // The first item alone picks the picture, even if others are of another type.
        bool isDice = GetItemType(_data->Items[0].Item.Template) == ItemType::Dice;
        _view->banner->SetSprite(
            Assets::Load<Sprite>(isDice ? "thimbles_conversion_bg_dice" : "thimbles_conversion_bg_money"));
        Celebrate("STAMP_CLUB_END", "BINGO_CLUB_CONVERTED", _data->Items);
    }
};

void BuildConversionPopup(Build& b)
{
    BuildRewardStage(b, [&] {
        b.Image("banner", Centre(70, 30).Sized(340, 340));
        b.Image("ball", Corner(Edge::Left, Edge::Bottom, -30, 10).Sized(220, 220), "icon_stamp_club");
    });
}

}

void AddStampClubPopups(ModuleManager& modules)
{
    modules.AddWindow<EventStampClubEndPopupMediator>(BuildEndPopup);
    modules.AddWindow<EventStampClubConversionPopupMediator>(BuildConversionPopup);
    AddInfoPopup<EventStampClubInfoPopupData>(modules, "STAMP_CLUB_INFO",
        {{"icon_shop", "BINGO_CLUB_MAKE_PURCHASE_GET_BALLS"}, {"icon_stamp_club", "STAMP_CLUB_INFO_CARD"},
            {"icon_reward", "STAMP_CLUB_INFO_PRIZE"}},
        Theme::coral);
}

}
