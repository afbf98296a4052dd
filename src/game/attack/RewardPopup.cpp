/*
 * Shows what an attack or a heist has won: the loser's head, a sum that climbs through the bonus
 * and the bet, and a heap of notes that grows along. The kind of reward indexes both the table of
 * looks and the losers built from it, so their order must match the enum. The buttons stay hidden
 * until the counting ends; then the player collects, or doubles the sum by an advertisement if the
 * attack manager allows it. The builders name their parts after the slots of the views, which find
 * them that way.
 */
#include "game/attack/RewardPopup.h"

#include "app/audio/AudioHelper.h"
#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PlayerInfoHelper.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "engine/motion/Tween.h"
#include "engine/ui/QuickTaps.h"
#include "engine/ui/SafeArea.h"
#include "game/attack/GameAttackManager.h"
#include "game/board/MultiplierItem.h"
#include "game/rewards/CollectMediator.h"
#include "shared/Numbers.h"
#include "ui/core/Harmless.h"
#include "ui/core/Taps.h"
#include "ui/core/TransitionPictures.h"
#include "ui/widgets/SpriteManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

struct Look {
    const char* title;
    Color ribbon;
    const char* description;
    int32_t heap;               // rows of notes, before any factor
    std::string_view placement; // of the advertisement that doubles it
};
// Indexed by `RewardPopupType`, so a new kind needs its row at the same place. A heist starts with
// 3 rows of notes, which is the whole heap, so its factors can't add another.
const Look looks[] = {
    {"WINDOW_ATTACK_SUCCESSFUL_ATTACK", Theme::grape, "WINDOW_ATTACK_WON", 1, OfferPlacement::AdsShutDown},
    {"WINDOW_ATTACK_ATTACK_BLOCKED", Theme::azure, "WINDOW_ATTACK_BLOCKED_WON", 1,
        OfferPlacement::AdsShutDown},
    {"WINDOW_HEIST_SUCCESSFUL_HEIST", Theme::grape, "WINDOW_HEIST_YOU_STOLE", 3,
        OfferPlacement::AdsBankHeist},
};

// The place of the plaster on each face, where it hides no eye and no mouth. On a photo it lies where it does
// on the first face.
constexpr struct {
    std::string_view Avatar;
    Vec2 Place;
    float Turn;
} plasters[] = {{"avatar_002", {-114, 106}, 34}, {"avatar_001", {0, 62}, -32}, {"avatar_003", {8, 108}, -32},
    {"avatar_004", {-54, 72}, -26}, {"avatar_005", {0, 128}, -32}, {"avatar_006", {126, -112}, 0},
    {"avatar_007", {0, 128}, -32}};

// The opponent after the attack or the heist.
class LoserView : public Component {
public:
    SLOT(LayoutRect, head);
    SLOT(HeadView, face);
    // Built only for a successful attack. A robbed or shielded head has none, and `Show` then
    // stops early.
    OPTIONAL(Image, plaster);
    SLOTS(Image, notes); // fly out of the head

    void Show(PlayerInfo player, SpriteManager& sprites)
    {
        // Must come before the search below, which places the plaster by the avatar.
        PlayerInfoHelper::FillDefaults(player.UserId, player.Name, player.Avatar);
        face->Show(player, sprites);
        if (!plaster)
            return;
        auto own = std::ranges::find(
            plasters, std::string_view(player.Avatar), [](const auto& entry) { return entry.Avatar; });
        const auto& place = own == std::end(plasters) ? plasters[0] : *own;
        RectOf(*plaster)->SetAnchoredPosition(place.Place);
        RectOf(*plaster)->SetLocalEulerAngles(Axis::Z, place.Turn);
    }

    void Enter()
    {
        // The losers are built hidden, and only the one that fits the reward is shown.
        Object()->SetActive(true);
        PopUp(*head);
        for (const auto& note : notes) {
            // The place given by the builder is where the note shall land, so it is read before
            // the note is moved into the head.
            Vec2 place = RectOf(*note)->AnchoredPosition();
            RectOf(*note)->SetAnchoredPosition(head->AnchoredPosition());
            PopUp(*note);
            Tween::MoveAnchored(note, place, 0.6f).With(Ease::OutBack);
        }
    }

private:
    // Grows a part from nothing to its full size; the easing overshoots a little before it
    // settles.
    static void PopUp(Component& part)
    {
        part.GetTransform()->SetLocalScale({});
        Tween::Scale(&part, 1, 0.35f).With(Ease::OutBack);
    }
};

// Notes, piled up like a pyramid. Each new row comes below the others. The fewer there are, the larger they
// are.
class NoteHeapView : public Component {
public:
    // Less than the 244 of a note's height, so the rows overlap.
    static constexpr float rowHeight = 112;

    SLOTS(LayoutRect, rows, 3); // from below

    // Adds one row at the foot and lifts the others by one place. Rows are used from the last
    // index down: the first call shows row 2, the single note. The second lifts row 2 to 112 and
    // shows row 1; the third lifts row 1 to 112 and row 2 to 224, and shows row 0 with its three
    // notes.
    void Grow()
    {
        constexpr float sizes[] = {2, 1.35f, 1}; // by the number of rows
        // A full heap stays as it is. This also keeps the index into `sizes` within its three
        // entries.
        if (_shown == rows.Count())
            return;
        // `_shown` still counts the rows before this call, so index 0 is the size for one row.
        Tween::Scale(this, sizes[_shown] * Tall(1, 1.3f), 0.3f).With(Ease::OutBack);
        for (int32_t i = 1; i <= _shown; ++i)
            Tween::MoveAnchored(
                rows[size_t(rows.Count() - 1 - _shown + i)], Axis::Y, rowHeight * float(i), 0.3f)
                .With(Ease::OutBack);
        ++_shown;
        // `_shown` has just been raised: with 1 of 3 shown this is row 2.
        const Ref<LayoutRect>& added = rows[size_t(rows.Count() - _shown)];
        SetActive(added, true);
        added->SetLocalScale({0.3f, 0.3f, 1});
        Tween::Scale(added, 1, 0.3f).With(Ease::OutBack);
    }

private:
    int32_t _shown = 0;
};

class RewardPopupView : public Component {
public:
    SLOTS(LoserView, losers, 3); // by the kind of reward
    SLOT(Text, description);
    SLOT(Text, sum);
    SLOT(NoteHeapView, heap);
    SLOT(MultiplierItem, multiplier);
    SLOT(CanvasGroup, answer);
    SLOT(Button, watch);
    SLOT(Button, collect);
};

class RewardPopupMediator : public WindowMediator<RewardPopupView, RewardPopupData> {
    // Escape can't close the popup while the sum is counting, nor after an advertisement, when
    // `Double` has hidden the buttons again.
    bool CanCloseByEscape() const override { return _view->answer->IsVisible(); }

    void Bind() override
    {
        // The losers lie in the order of the table of looks, so the kind of reward picks the right
        // one.
        LoserView& loser = *_view->losers[size_t(_data->RewardType)];
        loser.Show({.UserId = _data->UserId, .Avatar = _data->PlayerAvatar}, *_sprites);
        loser.Enter();
        std::string name = _data->PlayerName.empty() ? _texts->Get("WINDOW_ATTACK_RANDOM_PLAYER")
                                                     : Harmless(_data->PlayerName);
        _view->description->SetText(Format(_texts->Get(GetLook().description), name));
        // `CountUp` shows the buttons again when it is done.
        _view->answer->SetVisible(false);
        _view->collect->CLICKED.Add(this, &RewardPopupMediator::Close);
        _view->watch->CLICKED.Add(this, [this] { Start(Double()); });
        Start(CountUp());
    }

    const Look& GetLook() const { return looks[size_t(_data->RewardType)]; }
    int64_t GetSum() const { return ItemsHelper::GetItemsByType(_data->Items, ItemType::Money); }

    // Works back from the final sum, which already contains the bet and the bonus, then plays the
    // factors forwards. If the sum before the bet is 1000 and the bonus is 2, it counts up to 500,
    // goes on to 1000 and ends at the full sum. A tap cuts each pause short.
    Routine CountUp()
    {
        constexpr double pause = 0.767;
        int64_t sum = GetSum();
        // A bonus below 1, such as an unset 0, counts as 1, so the division below can't be by
        // zero.
        float bonus = std::max(1.f, _data->BonusMultiplier);
        // Truncating affects only the first number shown: 1000 with a bonus of 1.5 starts at 666,
        // but the bonus step is given 1000 as its end.
        int64_t single = _data->Bet.Before(sum), base = Truncate<int64_t>(double(single) / bonus);
        AudioHelper::TriggerPlay(AudioTrigger::MoneyCounter);
        // Takes 0.5 seconds, less than the pause, so the number stands still before the first
        // factor unless a tap hurries it.
        CountIn(_view->sum, 0, base, 0.5f, WriteInFull);
        for (int32_t i = 0; i < GetLook().heap; ++i)
            _view->heap->Grow();
        co_await SecondsOrTap(pause);
        if (bonus > 1) {
            _view->multiplier->ApplyMultiplier(bonus, false, _view->sum, base, single);
            Grow();
            co_await SecondsOrTap(pause);
        }
        if (_data->Bet.Multiplies()) {
            // Ends at `sum` itself and not at a product, so that the last number is what was won.
            _view->multiplier->ApplyBet(_data->Bet, _view->sum, sum);
            Grow();
            co_await SecondsOrTap(pause);
        }

        bool canDouble = _attack && _attack->CanDouble(GetLook().placement);
        SetActive(_view->watch, canDouble);
        CatchQuickTaps(); // they have hurried the counting
        _view->answer->SetVisible(true);
        Tween::PunchScale(_view->collect, Vec3(0.1f), 0.3f, 3);
        // Pressed for the player only if there is no advertisement to offer; otherwise the choice
        // is left open.
        if (!canDouble)
            _windows->PressInAutoPlay(_view->collect);
    }

    // Makes the heap of notes grow with each factor.
    void Grow()
    {
        Tween::PunchScale(_view->sum, Vec3(0.15f), 0.4f, 3).After(0.3f);
        // A blocked attack keeps its single row whatever the factors are; only its sum gives a
        // punch.
        if (_data->RewardType != RewardPopupType::AttackBlocked)
            _view->heap->Grow();
    }

    // If the advertisement wasn't watched, the buttons stay and the player can still collect.
    // Otherwise the manager has already added the items, so this only shows the doubling, for
    // instance from 1000 to 2000, and closes the popup.
    Routine Double()
    {
        if (!co_await _attack->Double(GetLook().placement, _data->Items, _data->OpenId))
            co_return;
        // Hidden before the wait, so that no second advertisement can be started meanwhile.
        _view->answer->SetVisible(false);
        _view->multiplier->ApplyMultiplier(2, false, _view->sum, GetSum(), 2 * GetSum());
        Grow();
        co_await SecondsOrTap(2.5);
        Close();
    }

    Inject<GameAttackManager> _attack{this};
    Inject<LocalizationManager> _texts{this};
    Inject<SpriteManager> _sprites{this};
};

// --- How it looks

// Builds the opponent, hurt or robbed, in front of golden light.
void BuildHead(Build& b, bool isRobbed)
{
    constexpr struct {
        float x, y, turn, size;
    } notes[] = {{-395, 640, 24, 190}, {-260, 850, -14, 140}, {300, 840, 18, 150}, {-430, 370, -20, 150},
        {415, 560, -26, 200}, {420, 330, 16, 130}};
    b.Rays("rays", Centre(0, 500).Sized(2500, 2500), Theme::light.WithAlpha(0.6f));
    b.Glow("glow", Centre(0, 500).Sized(1000, 1000), Theme::light.WithAlpha(0.7f));
    b.Confetti("confetti");
    // All of them share one name, by which `LoserView` collects them as its list of notes.
    for (const auto& note : notes)
        b.Image("notes", Centre(note.x, note.y).Sized(note.size, note.size).Turned(note.turn), "icon_money");
    b.Box("head", Centre(0, 474).Sized(490, 490), [&] {
        PutHead(b, "face", Centre().Turned(-9), 490);
        if (isRobbed) {
            b.Image("bag", Centre(240, -84).Sized(270, 270).Turned(8), "bank_heist_bag");
        } else {
            // Gets only its size here; `LoserView::Show` moves and turns it to suit the face.
            b.Image("plaster", Size(140, 140), "icon_plaster");
            b.Caption("dizzy", Centre(100, 248).Sized(320, 300), 210)->SetText("💫");
        }
    });
}

// Builds the opponent behind a shield: nobody is hurt, and nobody cheers.
void BuildShieldedHead(Build& b)
{
    // There are no notes and no plaster here, so `LoserView` only lets the head pop up.
    b.Rays("rays", Centre(0, 500).Sized(2500, 2500), Color::Hex(0x9bc4f0).WithAlpha(0.35f));
    b.Box("head", Centre(0, 520).Sized(430, 620), [&] {
        PutHead(b, "face", Top(), 400);
        b.Image("shield", Bottom().Sized(430, 430), "icon_shield");
    });
}

void BuildHeap(Build& b)
{
    // Used as the pivot, so that the heap stands on the lower edge of its notes and grows upwards
    // when it is scaled. In a height of 244 that is about 44 above the bottom.
    constexpr float foot = 0.18f; // the height of a note's lower edge within its picture
    Place heap{
        .anchorMin = {0.5f, 0.25f}, .anchorMax = {0.5f, 0.25f}, .pivot = {0.5f, foot}, .position = {0, -154}};
    b.Box("heap", heap.Sized(720, 244), [&] {
        // The widest row comes first, because the view counts its rows from below.
        for (int32_t count : {3, 2, 1}) {
            // All the rows are built at the same place and hidden; `NoteHeapView::Grow` shows them
            // and moves them apart.
            auto row = b.Row("rows", Bottom().Sized(720, 244), [&] {
                            b.Repeat(count, [&] { b.Image("note", Size(244, 244), "icon_money"); });
                        }).Hidden();
            // Lets neighbours overlap a little: three notes take 3 × 244 − 2 × 12 = 708, which
            // fits into the width of 720.
            row->SetSpacing(-12);
            row->SetChildAlignment(Alignment::MiddleCenter);
        }
    });
}

void BuildRewardPopup(Build& b)
{
    BuildNight(b);

    b.Box("safe", Fill(), [&] {
         for (const Look& look : looks) {
             // The distance from the start of the table is the index of the look, 0 to 2, and so
             // the kind of reward.
             auto type = RewardPopupType(&look - looks);
             b.Box("losers", Fill(), [&] {
                  if (type == RewardPopupType::AttackBlocked)
                      BuildShieldedHead(b);
                  else
                      BuildHead(b, type == RewardPopupType::BankHeist);
                  // Belongs to the loser's box, so it appears and stays hidden together with it.
                  b.Ribbon("title", Centre(0, 200).Sized(840, 160), look.title, look.ribbon);
              }).Hidden();
         }
         b.Text("description", Centre(0, 58).Sized(1000, 60), 44)->SetColor(Colors::white);
         BuildHeap(b);
         b.Caption("sum", Centre(0, -105).Sized(1000, 250), 250);
         b.Use<MultiplierItem>("multiplier", Centre(430, -22)); // clear of the words above
         // One group for both buttons, so that the mediator can hide them together, while `watch`
         // can also be switched off alone.
         b.Row("answer", Bottom(110), [&] {
             b.Button("watch", Size(280, 198), Theme::eventButton, [&] {
                 // Must agree with the factor 2 in `RewardPopupMediator::Double`.
                 b.Caption("double", Left(36).Sized(130, 120), 84, "×2");
                 b.Image("ad", Right(30).Moved(0, 6).Sized(90, 90), "icon_ad");
             });
             b.Button("collect", Size(660, 198), Theme::yesButton,
                 [&] { b.Caption("caption", Fill(), 96, "COLLECT"); });
         });
     }).With<SafeArea>();
}

}

void AddRewardPopup(ModuleManager& modules)
{
    modules.AddWindow<RewardPopupMediator>(BuildRewardPopup);
}

}
