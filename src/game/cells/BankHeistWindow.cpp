/*
 * Shows a bank heist whose outcome is settled beforehand: each tap on a shut bag deals the next
 * entry of ResultKeys, whichever bag it was. The bag shows its find, and a copy flies to the safe
 * of that kind, which counts arrivals and opens when it has enough. After the last result Finish
 * reveals what the other bags might have held, darkens all but the winning safe, asks the reward
 * popup and closes the window. The kinds table, the safes and the values of BankHeistType must
 * keep one order, since the same index reaches all three.
 */
#include "game/cells/BankHeistWindow.h"

#include "app/audio/AudioHelper.h"
#include "app/audio/VibrationHelper.h"
#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "base/LooksRandom.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "engine/ui/SafeArea.h"
#include "game/attack/RewardPopup.h"
#include "game/board/MultiplierItem.h"
#include "game/rewards/Sparks.h"
#include "game/settings/RateUsManager.h"
#include "ui/core/Harmless.h"
#include "ui/core/Taps.h"
#include "ui/core/TransitionPictures.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/widgets/SpriteManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;
using Board::BankHeistType;

namespace {

// The kinds of loot in the bags, each with a safe of its own.
struct Kind {
    const char* picture;
    // A null here is also how the Build functions recognise the large safe, so a second kind
    // without a name would get the owner's head, the name plate and the tag as well.
    const char* reward; // the key of its name; none: the sum stands in its place
    Color safe;
    float place; // the safe's distance from the middle, to the right
    float size;
};
const Kind kinds[] = {
    {"bank_heist_small", "BANK_HEIST_SMALL_REWARD", Color::Hex(0xd9905c), 360, 256},
    {"bank_heist_medium", "BANK_HEIST_MEDIUM_REWARD", Color::Hex(0xa9b9d2), -360, 256},
    {"bank_heist_large", nullptr, Theme::amber, 0, 394},
};

BankHeistType KindOf(const String& key)
{
    // A key that names no kind counts as Small, so the result is still a valid index into the
    // kinds and the safes.
    return ParseEnum<BankHeistType>(key).value_or(BankHeistType::Small);
}

// _content is empty while the bag is shut, and Open or Reveal fills it. The mediator reads it to
// refuse a second tap, to leave the bag out when it tempts the player, and to count what is
// already on view.
class BagView : public Component {
public:
    SLOT(Button, button);
    SLOT(Image, shade);
    SLOT(Image, bag);
    SLOT(Glow, light);
    SLOT(Image, find);

    std::optional<BankHeistType> Content() const { return _content; }

    void Hop()
    {
        constexpr float seconds = 0.4f;
        Tween::Jump(bag, bag->GetTransform()->Position(), 0.2f, 1, seconds);
        Tween::PunchRotation(bag, {0, 0, -10}, seconds, 3);
        Tween::Fade(shade, 0.35f, seconds / 2).BackAndForth(2);
    }

    void Open(BankHeistType kind)
    {
        Show(kind);
        SetActive(light, kind == BankHeistType::Large);
        find->GetTransform()->SetLocalScale(Vec3(0.3f));
        Tween::Scale(find, 1, 0.35f).With(Ease::OutBack);
    }

    // Shows what the player might have found in a bag.
    void Reveal(BankHeistType kind)
    {
        Show(kind);
        find->SetAlpha(0.4f);
        find->GetTransform()->SetLocalScale(Vec3(0.75f));
        button->SetInteractable(false);
    }

private:
    void Show(BankHeistType kind)
    {
        _content = kind;
        // Flattens the bag to about a third of its height. Its pivot lies near the lower edge of
        // the picture, so it sinks onto the shelf instead of shrinking around its middle.
        Tween::Scale(bag, {1, 0.34f, 1}, 0.15f);
        // Undoes the tilt that BuildBag gave it.
        Tween::Rotate(bag, {}, 0.15f);
        bag->SetColor(Color(0.75f, 0.75f, 0.75f));
        find->SetSprite(Assets::Load<Sprite>(kinds[size_t(kind)].picture));
        find->Object()->SetActive(true);
    }

    std::optional<BankHeistType> _content;
};

// Each Find runs as a routine of its own, so several may be under way at once. _found counts the
// holes given out, at the start of a flight; _kept counts arrivals and decides what the safe does.
// With three needed, the second arrival starts the trembling and the third opens the door.
class SafeView : public Component {
public:
    static constexpr float flight = 0.3f; // seconds that a find needs to its hole

    SLOT(Glow, leak);
    SLOT(LayoutRect, body);
    SLOT(Image, inside);
    SLOT(LayoutRect, door);
    SLOT(LayoutRect, wheel);
    SLOT(Image, prize);
    SLOT(Text, reward);
    SLOTS(Image, marks);
    SLOTS(Image, rings); // rings around the marks

    void SetNeeded(int32_t count)
    {
        _needed = count;
        // A mark's parent is its hole. BuildSafe makes three, so a larger count shows all three,
        // while _needed keeps the full number.
        for (int32_t i = 0; i < marks.Count(); ++i)
            marks[i]->Object()->Parent()->SetActive(i < count);
    }

    // Lets a mark fly into the next hole.
    Routine Find(Vec3 from)
    {
        if (_found < marks.Count()) {
            // Taken before the flight, so a second find that sets out meanwhile goes to the next
            // hole. Once the holes run out nothing flies, but the find still counts below.
            const Ref<Image>& mark = marks[_found++];
            // 168 is the size of the find in its bag. Shrunk to half, 84, the copy lands at about
            // the 82 of the mark.
            Ref<Image> copy = MakeFlyingPicture(Object()->Parent(), mark->GetSprite()->name, 168);
            copy->GetTransform()->SetPosition(from);
            Tween::Scale(copy, 0.5f, flight);
            co_await Tween::Jump(copy, mark->GetTransform()->Position(), 1, 1, flight);
            Destroy(copy->Object());
            mark->SetAlpha(1);
            Tween::PunchScale(mark, Vec3(0.5f), 0.4f, 3);
        }
        Tween::Spin(wheel, {0, 0, -40}, 0.3f);
        // Tests for equality, so a find beyond the needed number doesn't open the safe again. With
        // one needed, the first arrival opens it and there is no trembling.
        if (++_kept == _needed)
            Open();
        else if (_kept == _needed - 1)
            Tremble();
    }

private:
    // Shakes the safe, while light leaks out around its door.
    void Tremble()
    {
        // _kept is also the index of the next empty hole: with two of three kept, rings[2] lights
        // up around the last one.
        if (_kept < rings.Count())
            SetActive(rings[_kept], true);
        SetActive(leak, true);
        Tween::Tint(inside, Color::Hex(0xfffbe0), 0.3f);
        Tween::PunchRotation(body, {0, 0, 1.5f}, 1, 8).Repeat();
    }

    void Open()
    {
        AudioHelper::TriggerPlay(AudioTrigger::MiniGameSafeOpen);
        for (const auto& ring : rings)
            SetActive(ring, false);
        // Ends the shaking of Tremble, which repeats. It has to come before the angles are reset,
        // and before the scaling, which it would otherwise stop as well.
        Tween::KillAll(body);
        body->SetLocalEulerAngles({});
        Tween::Scale(body, 1.3f, 0.3f).With(Ease::OutBack);
        Tween::Scale(door, {0.06f, 1, 1}, 0.25f).With(Ease::InOutQuad);
        BurstOut(Object()->Parent(), prize->GetTransform()->Position(), prize->GetSprite()->name, 12, 0.1f);
    }

    int32_t _needed = 0;
    int32_t _found = 0;
    int32_t _kept = 0; // how many marks have arrived
};

class BankHeistView : public Component {
public:
    SLOT(HeadView, avatar);
    SLOT(Image, namePlate);
    SLOT(Text, playerName);
    SLOTS(SafeView, safes);
    SLOT(MultiplierItem, multiplier);
    SLOT(Text, hint);
    SLOTS(BagView, bags);
    SLOT(Image, dark); // hides all but the safe that was won
};

class BankHeistMediator : public WindowMediator<BankHeistView, BankHeistWindowData> {
    // The window closes itself at the end of Finish; leaving earlier would skip the reward popup.
    bool CanCloseByEscape() const override { return false; }

    void Bind() override
    {
        SetActive(_view->avatar, !_data->PlayerName.empty());
        SetActive(_view->namePlate, !_data->PlayerName.empty());
        _view->playerName->SetText(Harmless(_data->PlayerName));
        _view->avatar->Show({.UserId = _data->UserId, .Avatar = _data->PlayerAvatar}, *_sprites);

        int32_t needed = _data->BankHeist.CollectCount;
        _view->hint->SetText(Format(_texts->Get("BANK_HEIST_HINT"), needed));
        for (const auto& safe : _view->safes)
            safe->SetNeeded(needed);
        // Set first, because the next statement already writes with it. LargeSum is multiplied
        // already, so the label begins with the sum before the bet, and Multiply brings in the
        // rest later.
        _view->multiplier->write = [](int64_t sum) { return PriceFormat::Format(sum, 10); };
        Sum()->SetText(_view->multiplier->write(_data->Bet.Before(LargeSum())));
        if (_data->Bet.Multiplies())
            Start(Multiply());

        for (const auto& bag : _view->bags)
            bag->button->CLICKED.Add(this, [this, bag] { Open(*bag); });
        Link();
        Start(Tempt());
        // Without results no tap could lead to Finish, so it begins at once and the window can
        // still close.
        if (_data->ResultKeys.empty())
            Start(Finish());
    }

    // Lets a bag hop now and then, until the player opens one.
    Routine Tempt()
    {
        // Goes on until the last result is dealt. A pick that is already open passes without a
        // hop, so hops grow rarer as the bags are opened.
        while (_opened < _data->ResultKeys.Count()) {
            co_await Seconds(2);
            const auto& bag = _view->bags[size_t(LooksRandom::Range(0, _view->bags.Count()))];
            if (!bag->Content())
                bag->Hop();
        }
    }

    void Link()
    {
        _links->Link(UILinkKey::BankHeist_View, _view);
        _links->Link(UILinkKey::BankHeist_Header_Content, _view->hint);
        // The link keys must follow one another without gaps: twelve from BankHeist_Bag_1 on, top
        // shelf first and left to right, then below three for the safes in the order of the kinds.
        for (int32_t i = 0; i < _view->bags.Count(); ++i)
            _links->Link(UILinkKey(int32_t(UILinkKey::BankHeist_Bag_1) + i), _view->bags[i]);
        for (int32_t i = 0; i < _view->safes.Count(); ++i)
            _links->Link(UILinkKey(int32_t(UILinkKey::BankHeist_Sage_Small) + i), _view->safes[i]);
    }

    int64_t LargeSum() const
    {
        auto items = _data->RewardsAll.Find("Large");
        return items ? ItemsHelper::GetItemsByType(*items, ItemType::Money) : 0;
    }

    Ref<Text> Sum() const { return _view->safes[size_t(BankHeistType::Large)]->reward; }

    Routine Multiply()
    {
        // Waits for the first opened bag, but no longer than 3 seconds, so the multiplier also
        // comes to a player who hesitates.
        co_await UntilOrLate([this] { return _opened > 0; }, 3);
        _view->multiplier->ApplyBet(_data->Bet, Sum(), LargeSum());
    }

    void Open(BagView& bag)
    {
        // Ignores a bag that already shows something, and every tap once the results are used up;
        // without the first check the index below would run past the list.
        if (_opened == _data->ResultKeys.Count() || bag.Content())
            return;
        // With the keys Small, Large, Small the first bag tapped holds Small and the second Large,
        // no matter which bags they are.
        BankHeistType kind = KindOf(_data->ResultKeys[_opened++]);
        AudioHelper::TriggerPlay(AudioTrigger::MiniGameItemSelect);
        VibrationHelper::TriggerPlay(VibrationTrigger::BankHeistBagClick);
        bag.Open(kind);
        SafeView& safe = *_view->safes[size_t(kind)];
        safe.Start(safe.Find(bag.find->GetTransform()->Position()));
        if (_opened == _data->ResultKeys.Count())
            Start(Finish());
    }

    Routine Finish()
    {
        VibrationHelper::TriggerPlay(VibrationTrigger::BankHeistSafeOpen);
        if (KindOf(_data->RewardKey) == BankHeistType::Large)
            _rateUs->TryShowRateUsPopup();
        // The last mark is still in the air. The pause lasts as long as its flight, unless a tap
        // cuts it short.
        co_await SecondsOrTap(SafeView::flight);
        RevealTheRest();
        SetActive(_view->dark, true);
        Tween::Fade(_view->dark, 0.6f, 0.2f);
        // Later siblings are drawn on top, so this lifts the winning safe above the dark panel,
        // which was built after the safes.
        _view->safes[size_t(KindOf(_data->RewardKey))]->Object()->SetSiblingIndex(INT32_MAX);
        Tween::Fade(_view->hint, 0, 0.3f);
        for (int32_t i = 0; i < _view->safes.Count(); ++i) {
            if (i != int32_t(KindOf(_data->RewardKey)))
                Tween::Fade(_view->safes[i]->reward, 0.5f, 0.3f);
        }
        // Together with the first pause this makes 1.5 seconds: 0.3 and 1.2.
        co_await SecondsOrTap(1.5 - SafeView::flight);

        auto won = _data->RewardsAll.Find(_data->RewardKey);
        AudioHelper::TriggerPlay(AudioTrigger::WinMiniGame);
        co_await _windows->Ask(RewardPopupData{.Items = won ? *won : ItemDefinitionList(),
            .RewardType = RewardPopupType::BankHeist,
            .PlayerName = _data->PlayerName,
            .PlayerAvatar = _data->PlayerAvatar,
            .UserId = _data->UserId});
        Close();
    }

    void RevealTheRest()
    {
        // A pool of what the shut bags may hold: for each kind, its count less the bags that
        // already show it. With five Small in all and two opened, three go in. The clamp keeps a
        // negative count from becoming an enormous size_t.
        std::vector<BankHeistType> left;
        for (const auto& item : _data->BankHeist.Items) {
            int32_t count = item.ItemsCount;
            for (const auto& bag : _view->bags)
                count -= bag->Content() == KindOf(item.Key);
            left.insert(left.end(), size_t(std::clamp(count, 0, _view->bags.Count())), KindOf(item.Key));
        }
        for (const auto& bag : _view->bags) {
            if (bag->Content() || left.empty())
                continue;
            auto pick = left.begin() + LooksRandom::Range(0, int32_t(left.size()));
            bag->Reveal(*pick);
            // Each draw leaves the pool, so the totals stay true. Once it is empty, the bags left
            // over stay shut.
            left.erase(pick);
        }
    }

    int32_t _opened = 0;

    Inject<LocalizationManager> _texts{this};
    Inject<RateUsManager> _rateUs{this};
    Inject<SpriteManager> _sprites{this};
    Inject<UILinkStorageManager> _links{this};
};

// --- How it looks

constexpr float desk = 720; // below the upper edge

void BuildDoor(Build& b, const Kind& kind)
{
    bool isLarge = !kind.reward;
    // The large safe's wheel takes a smaller share of the door and sits higher, by 394 * 0.088 or
    // about 35, which leaves room for the name plate underneath.
    float size = kind.size, wheel = size * (isLarge ? 0.37f : 0.44f);
    Color metal = kind.safe * 0.82f;
    b.Box("wheel", Centre(0, size * (isLarge ? 0.088f : 0.01f)).Sized(wheel, wheel), [&] {
        b.Panel("disc", Fill(),
            {.color = Theme::cream, .corners = Theme::round, .edge = size * 0.03f, .shadow = 8});
        for (float turn : {0.f, 60.f, 120.f})
            b.Panel("spoke", Size(wheel * 0.15f, wheel * 1.27f).Turned(turn),
                {.color = metal, .corners = Theme::round});
        b.Panel("hub", Size(wheel * 0.4f, wheel * 0.4f),
            {.color = metal, .corners = Theme::round, .edge = size * 0.02f});
    });
    if (isLarge)
        b.Panel("namePlate", Bottom(26).Sized(230, 56), {.color = Theme::cream, .corners = 14, .shadow = 4},
            [&] { b.Caption("playerName", Stretch(8, 0, 8, 0), 42); });
}

void BuildBody(Build& b, const Kind& kind)
{
    float size = kind.size;
    Place doorway = Stretch(size * 0.09f, size * 0.09f, size * 0.09f, size * 0.13f);
    Place hinged = Stretch(7, 7, 7, 7);
    // The pivot goes to the left edge, so that the door, when SafeView::Open narrows it, seems to
    // swing on its hinges. The position then has to supply the left margin of 7 itself.
    hinged.pivot.x = 0;
    hinged.position.x = 7;

    if (!kind.reward)
        PutHead(b, "avatar", Top(-128), 210); // the owner looks over the desk
    for (float side : {-0.3f, 0.3f})
        b.Panel("foot", Bottom(-14).Moved(side * size, 0).Sized(size * 0.2f, 34),
            {.color = kind.safe * 0.5f, .corners = 8});
    b.Panel("box", Fill(),
        {.color = kind.safe,
            .top = Mix(kind.safe, Colors::white, 0.2f),
            .corners = size * 0.11f,
            .edge = size * 0.045f,
            .shadow = 12});
    b.Panel("inside", doorway, {.color = kind.safe * 0.45f, .corners = size * 0.07f}, [&] {
        b.Image("prize", Size(size * 0.5f, size * 0.5f), kind.picture);
        b.Panel("door", hinged,
            {.color = Mix(kind.safe, Colors::white, 0.3f), .corners = size * 0.06f, .edge = size * 0.03f},
            [&] { BuildDoor(b, kind); });
    });
    for (float height : {0.24f, -0.2f})
        b.Panel("hinge", Left(-size * 0.03f).Moved(0, size * height).Sized(size * 0.08f, size * 0.17f),
            {.color = kind.safe * 0.7f, .corners = 8, .edge = 6});
}

void BuildSafe(Build& b, const Kind& kind)
{
    constexpr float width = 330, below = 236; // its part of the desk
    Place standing = Top().Sized(kind.size, kind.size);
    // The body stands on its lower edge, so its growth to 1.3 in SafeView::Open goes upwards from
    // the desk. The shift by one height makes up for the moved pivot.
    standing.pivot.y = 0;
    standing.position.y = -kind.size;

    // The feet hang 14 below the body. A safe of 256 therefore starts at 450, its body ends at 706
    // and its feet at 720, the upper edge of the desk.
    b.Box("safes", Top(desk - 14 - kind.size).Moved(kind.place, 0).Sized(width, kind.size + below), [&] {
        b.Glow("leak", Top(kind.size / 2 - 330).Sized(660, 660), Theme::light.WithAlpha(0.6f)).Hidden();
        b.Box("body", standing, [&] { BuildBody(b, kind); });
        b.Row("found", Top(kind.size + 36), [&] {
             b.Repeat(3, [&] {
                 b.Panel("hole", Size(98, 98),
                     {.color = Theme::navy.WithAlpha(0.8f), .corners = Theme::round}, [&] {
                         b.Image("marks", Size(82, 82), kind.picture)->SetAlpha(0);
                         b.Ring("rings", Size(110, 110), 9, Theme::amber).Hidden();
                     });
             });
         })->SetSpacing(8);
        if (kind.reward)
            b.Caption("reward", Top(kind.size + 150).Sized(320, 70), 42, kind.reward);
        else
            b.Panel("tag", Top(kind.size + 148).Sized(width, 88),
                {.color = Theme::amber, .corners = 30, .edge = 8, .shadow = 6},
                [&] { b.Caption("reward", Stretch(10, 4, 10, 12), 72)->SetColor(Theme::ink); });
    });
}

// Builds a wall of as many lockers as the screen has room for.
void BuildWall(Build& b)
{
    // A width of 1080 gives six columns of six lockers. The anchors are fractions of the width, so
    // the columns fill it even where it is no multiple of 180.
    const float columns = std::round(Canvas::SizeOnScreen().x / 180);
    for (int32_t i = 0; i < 6 * int32_t(columns); ++i) {
        float column = float(i / 6), row = float(i % 6);
        Place locker{
            .anchorMin = {column / columns, 1}, .anchorMax = {(column + 1) / columns, 1}, .pivot = {0.5f, 1}};
        b.Panel("locker", locker.Moved(0, -20 - 140 * row).Sized(-16, 124),
            {.color = Colors::white.WithAlpha(0.055f), .corners = 14}, [&] {
                b.Panel("lock", Right(20).Sized(18, 18),
                    {.color = Theme::navy.WithAlpha(0.35f), .corners = Theme::round});
            });
    }
}

// Builds the only light of the room, which falls on the golden safe.
void BuildLight(Build& b)
{
    b.Panel("beam", Top(-60).Sized(960, 960),
        {.color = Theme::light.WithAlpha(0.36f), .top = Theme::light.WithAlpha(0.12f), .taper = 0.7f});
    b.Glow("glow", Top(120).Sized(1000, 800), Theme::light.WithAlpha(0.45f));
}

void BuildBag(Build& b, float place, float turn)
{
    Place standing = Bottom().Sized(214, 214);
    standing.pivot.y = 0.065f; // where the picture ends
    b.Box("bags", Bottom(42).Moved(place, 0).Sized(250, 226), [&] {
        b.Button("button", Fill(), Theme::clear, [&] {
            b.Panel("shade", Bottom(-15).Sized(120, 12), {.color = Theme::navy, .corners = Theme::round})
                ->SetAlpha(0);
            b.Glow("light", Bottom(-80).Sized(300, 300), Colors::white.WithAlpha(0.35f)).Hidden();
            b.Image("bag", standing, "bank_heist_bag")->GetTransform()->SetLocalEulerAngles(Axis::Z, turn);
            // Only a first picture: BagView::Show sets the right one before the find is seen.
            b.Image("find", Bottom(28).Sized(168, 168), "bank_heist_small").Hidden();
        });
    });
}

void BuildShelves(Build& b)
{
    int32_t bag = 0;
    // Anchors count from below, so row 2 is the top shelf, and the bags are made from there
    // downwards.
    for (int32_t row = 2; row >= 0; --row) {
        Place shelf{.anchorMin = {0, float(row) / 3}, .anchorMax = {1, float(row + 1) / 3}};
        b.Box("shelf", shelf.Sized(0, 0), [&] {
            b.Panel("plank", Bottom().Sized(1020, 42),
                {.color = Color::Hex(0x7f92b8), .corners = 12, .edge = 16, .shadow = 18});
            // The tilts look random but are the same each time: -6, 4, 0 and -4 degrees on the top
            // shelf, and nowhere more than 6 either way.
            for (float place : {-375.f, -125.f, 125.f, 375.f})
                BuildBag(b, place, float(bag++ * 5 % 7 - 3) * 2);
        });
    }
}

void BuildBankHeistWindow(Build& b)
{
    b.Panel("wall", Fill(), {.color = Theme::navy, .top = Color::Hex(0x4f5f96)}, [&] { BuildWall(b); });
    b.Box("safe", Fill(), [&] {
         BuildLight(b);
         b.Ribbon("title", Top(28).Sized(600, 118), "BANK_HEIST_TITLE", Theme::coral);
         Place across{.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}, .position = {0, -desk}};
         b.Panel("desk", across.Sized(5000, 250),
             {.color = Color::Hex(0x3a4675), .top = Color::Hex(0x5f70ad), .edge = 16, .shadow = 14});
         b.Caption("hint", Top(986).Sized(960, 70));
         b.Box("shelves", Stretch(0, 1050, 0, 66), [&] { BuildShelves(b); });
         for (const Kind& kind : kinds)
             BuildSafe(b, kind);
         // Reaches far beyond the safe area, so that the screen's edges are dimmed too. It comes
         // after the safes and so covers them, until Finish lifts the winner out.
         b.Panel("dark", Stretch(-2000, -200, -2000, -200), {.color = Theme::navy}).Hidden()->SetAlpha(0);
         b.Use<MultiplierItem>("multiplier", Top(desk - 440).Moved(190, 0)); // at the golden safe's corner
     }).With<SafeArea>();
}

}

void AddBankHeistWindow(ModuleManager& modules)
{
    modules.AddWindow<BankHeistMediator>(BuildBankHeistWindow);
}

}
