/*
 * Shows the fox with his sentence, darkens the screen except for the thing he means, and decides
 * where taps get through. Show, Rest and Leave mostly just set the state. OnLateUpdate reads it
 * every frame, fades the whole view, and has LightUp and PlaceFox follow the target, so a thing
 * that moves stays lit. The view gives way while something else lies in front of the target, and
 * after Leave it destroys itself once it has faded out. `covered`, `companions` and `thingSize`
 * come from the lessons, and `covered` has to be set before Show.
 */
#include "features/tutorial/GuideView.h"

#include "app/settings/StartSettings.h"
#include "base/Format.h"
#include "base/Numbers.h"
#include "base/Time.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Tween.h"
#include "game/rewards/FlyRewardsAction.h"
#include "game/rewards/Sparks.h"
#include "ui/popups/SystemPopup.h"
#include "ui/widgets/UIOpenHyperlink.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

using namespace Placement;

constexpr float sheetHeight = 280, headHeight = 370; // his head looks over the sheet
constexpr float wordsWidth = 760;
constexpr Vec2 strip(1030, 106);
constexpr Color gold = Color::Hex(0xffdf7e);

void GuideView::Show(
    const Ref<Component>& target, GuideManner manner, std::string_view sentence, double after)
{
    _target = target;
    _manner = manner;
    _isShown = true;
    // The view stays unseen until this moment. The delay for taps and the one for the "continue"
    // caption count from here as well.
    _shownAt = Time::Now() + after;
    // Windows that are open now count as lying below the guide. One that opens later raises the
    // total, and IsInFront then gives way to it.
    _windowsBelow = _windows->TotalOpened();

    SetActive(fox, !sentence.empty());
    words->SetText(sentence);
    // Over a covered thing the words get 970 x 96, which leaves a rim within the strip.
    RectOf(*words)->SetSize(covered ? strip - Vec2(60, 10) : Vec2(wordsWidth, 236));
    sheet->SetLocalScale(Vec3(0.8f));
    // An earlier sentence may still be popping up, and its tween would go on changing the same
    // scale.
    Tween::KillAll(sheet);
    Tween::Scale(sheet, 1, 0.3f).With(Ease::OutBack);
}

void GuideView::ShowLegalPages()
{
    std::string site = ReadStartSettings().SiteUrl;
    // The label's own text is the pattern, and the filled text takes its place.
    legal->SetText(Format(legal->GetText(), site + "/privacypolicy", site + "/terms"));
    SetActive(legal, true);
}

void GuideView::Sparkle()
{
    if (_target)
        ScatterSparks(Object(), GetTransform()->ToWorld(Vec3(TargetRect().Center(), 0)), 16, 3);
}

// Takes the sentence away but can keep the veil closed for up to 2 seconds, so that no tap slips
// in between two steps. The windows are counted anew, since some may have opened or closed since
// the last Show.
void GuideView::Rest()
{
    constexpr double seconds = 2;
    SetActive(legal, false);
    _isShown = false;
    _restEnd = Time::Now() + seconds;
    _windowsBelow = _windows->TotalOpened();
}

void GuideView::Leave()
{
    _isShown = false;
    _isLeaving = true;
    // Ends a rest at once, so the veil doesn't hold back taps while the view fades out.
    _restEnd = 0;
}

// Returns whether a finger would reach what the fox points at.
bool GuideView::IsInFront() const
{
    if (_windows->TotalOpened() > _windowsBelow || _windows->IsOpened(SystemPopupData::Id()))
        return false;
    // Here no single thing has to be tapped, so it doesn't matter what covers the target.
    if (_manner == GuideManner::Light || !_target)
        return true;
    // A button that is locked counts as out of reach, so the guide doesn't send the player to it.
    if (Ref<Button> button = _target->Object()->FindBelow<Button>(); button && !button->IsInteractable())
        return false;
    Vec3 middle(TargetRect().Center(), 0);
    // The guide's own graphics are passed over, and the first other one decides: it must be part
    // of the target. If nothing else is hit, the target counts as hidden.
    for (const Ref<Graphic>& graphic : GraphicsAt(UiToScreen(GetTransform()->ToWorld(middle)))) {
        if (!graphic->Object()->IsBelow(*Object()))
            return graphic->Object()->IsBelow(*_target->Object());
    }
    return false;
}

// Returns the place of a thing on the screen. Things on the board have no edges, so they get a size.
Rect GuideView::RectOfThing(const Component& thing) const
{
    const Vec2 size(thingSize);
    Ref<LayoutRect> rect = RectOf(thing);
    if (!rect || !rect->RootCanvas()) {
        // A square around the thing's middle: with a size of 190 and a place of (100, 40) it spans
        // 5 to 195 across and -55 to 135 upwards.
        Vec2 place = GetTransform()->ToLocal(PlaceOnCanvas(*thing.GetTransform()));
        return Rect::Between(place - size / 2.f, place + size / 2.f);
    }
    auto corners = rect->WorldCorners();
    return Rect::Between(GetTransform()->ToLocal(corners[0]), GetTransform()->ToLocal(corners[2]));
}

// Needs a target. The result is the smallest rectangle round the target and all companions, and a
// companion that is gone adds nothing.
Rect GuideView::TargetRect() const
{
    Rect all = RectOfThing(*_target);
    for (const Ref<Component>& companion : companions) {
        Rect more = companion ? RectOfThing(*companion) : all;
        all = Rect::Between(min(all.Min(), more.Min()), max(all.Max(), more.Max()));
    }
    return all;
}

void GuideView::OnLateUpdate()
{
    constexpr float fadeSeconds = 0.2f;
    // Nothing was ever shown and no rest is running, so there is nothing to fade or to close.
    if (_shownAt == 0 && _restEnd == 0 && !_isLeaving)
        return;
    bool isInFront = IsInFront();
    bool isSeen = _isShown && isInFront && Time::Now() >= _shownAt;
    // A full fade takes 0.2 seconds, so a frame of 0.05 seconds changes the alpha by a quarter.
    _alpha = Clamp01(_alpha + (isSeen ? 1 : -1) * Time::Delta() / fadeSeconds);
    Object()->Get<CanvasGroup>()->SetAlpha(_alpha);
    if (_isLeaving && _alpha == 0)
        return Destroy(Object());

    // If a window comes in front, the veil opens so that the window can be used. A hint never
    // closes it.
    veil->isClosed = _manner != GuideManner::Hint && isInFront && (isSeen || Time::Now() < _restEnd);
    // While the view fades out, light and fox stay where they were, since the target may no longer
    // matter.
    if (!isSeen)
        return;
    bool showsAll = !_target; // he speaks of the whole picture
    veil->SetAlpha(_manner == GuideManner::Hint ? 0 : showsAll ? 0.06f : 0.55f);
    Rect target = _target ? TargetRect() : Rect();
    LightUp(target);
    PlaceFox(target);
    // The caption stays away for 3 seconds and then fades in within a third of a second: 0.3 at
    // 3.1 seconds, full at about 3.33.
    more->SetAlpha(_manner == GuideManner::Light ? Clamp01(float(Time::Now() - _shownAt - 3) * 3) : 0);
}

// The light glides from one thing to the next.
void GuideView::LightUp(const Rect& target)
{
    constexpr Vec2 margin(14, 14);
    Rect wanted = _target ? Rect::Between(target.Min() - margin, target.Max() + margin) : Rect();
    // Covers the same share of the way per second at any frame rate, about a fifth per frame at 60
    // frames. With no light yet, or while the view is almost invisible, it jumps there instead of
    // gliding across the screen.
    float part = _light.width > 0 && _alpha > 0.2f ? 1 - std::exp(-14 * Time::Delta()) : 1;
    _light = Rect::Between(Mix(_light.Min(), wanted.Min(), part), Mix(_light.Max(), wanted.Max(), part));
    veil->SetHole(_manner == GuideManner::Hint ? Rect() : _light, 50);
    constexpr double quick = 0.3; // taps still mean what he said before
    // Taps pass only through the target's real place, without the margin and without waiting for
    // the light to arrive.
    veil->opening = _manner == GuideManner::Tap && Time::Now() >= _shownAt + quick ? target : Rect();

    bool isLit = _target && _manner != GuideManner::Hint;
    float beat = 0.5f + 0.5f * std::sin(float(Time::Now()) * 5);
    // The ring keeps 10 units away from the light. The echo swings between 24 and 38 and grows
    // fainter as it widens, from 0.6 to 0.1.
    for (auto [frame, distance] : {std::pair(ring.Get(), 10.f), {echo.Get(), 24 + 14 * beat}}) {
        SetActive(frame, isLit);
        RectOf(*frame)->SetAnchoredPosition(_light.Center());
        RectOf(*frame)->SetSize(_light.Size() + Vec2(2 * distance));
    }
    echo->SetAlpha(0.6f - 0.5f * beat);

    // The hand touches a corner, since the middle has to be read, and comes from where there is room for it.
    // Without a ring only the hand shows which thing is meant, so it points at its middle from below.
    SetActive(hand, _target && _manner != GuideManner::Light);
    // Positions count from the middle of the screen, so at a width of 1080 this begins at 270.
    bool isFarRight = _light.Center().x > RectOf(*this)->Width() / 4;
    bool isFarBelow = _light.y < 100 - RectOf(*this)->Height() / 2;
    Vec2 from(isFarRight ? -1 : 1, isFarBelow ? 1 : -1);
    // With a light of 200 x 100, the hand to the lower right and no beat, this is (122, -100) from
    // the middle. The beat adds up to 30% of the fixed part.
    Vec2 corner = from * _light.Size() * Vec2(0.36f, 0.3f) + from * Vec2(50, 70) * (1 + 0.3f * beat);
    Vec2 foot = from * Vec2(12, std::min(0.3f * _light.height, 60.f) + 70 * (1 + 0.3f * beat));
    RectOf(*hand)->SetAnchoredPosition(_light.Center() + (isLit ? corner : foot));
    // The picture is drawn for a hand that comes from the lower right and is mirrored for the
    // other sides.
    hand->GetTransform()->SetLocalScale({from.x, -from.y, 1});
}

// Puts the fox at the edge of the screen that is farthest from what he talks about, else at the top. Where
// his head would still hide some of it, he only holds up his paper.
void GuideView::PlaceFox(const Rect& target)
{
    constexpr float margin = 30, hud = 130;
    const float moreHeight = _manner == GuideManner::Light ? 50 : 0; // below the paper
    const float scale = _target || covered ? 1 : 0.86f;
    float edge = RectOf(*this)->Height() / 2, y = 0;
    // Compares the free room above and below. On a screen 1920 high, a target from -700 to -500
    // leaves 1460 above and 260 below, so the fox goes to the top.
    bool isAbove = !_target || edge - target.Max().y > target.y + edge;
    float room = isAbove ? edge - target.Max().y : target.y + edge;
    float spare = room - sheetHeight - headHeight - 2 * margin - moreHeight;
    // In that example 1460 - 280 - 370 - 60 leaves 750 to spare when no caption is needed, so the
    // head fits. The sheet's middle then lies at 960 - 510 - 130 = 320, with 130 free above the
    // head.
    bool hasHead = !covered && (!_target || spare > 0);
    // If there is room, he leaves the counters free. A hint doesn't, because the player has to see what else
    // can be tapped.
    bool isBelowHud = _target && hasHead && _manner != GuideManner::Hint;
    if (covered)
        y = RectOfThing(*covered).Center().y;
    else if (isAbove)
        y = edge - scale * (sheetHeight / 2 + (hasHead ? headHeight : margin)) -
            (isBelowHud ? std::min(spare, hud) : 0);
    else
        y = sheetHeight / 2 + margin + moreHeight - edge;
    RectOf(*fox)->SetAnchoredPosition(Axis::Y, y);
    RectOf(*fox)->SetLocalScale(Vec3(scale));
    RectOf(*fox)->SetSize(covered ? strip : Vec2(860, sheetHeight));
    for (const Ref<Image>& part : fur)
        SetActive(part, hasHead);
}

static void BuildGuide(Build& b)
{
    b.Panel("veil", Fill(), {.color = Theme::navy});
    b.Confetti("confetti").Hidden();
    // Rings and hand take no touches, so these go on to what lies behind, and the veil can decide.
    for (auto [name, width] : {std::pair("echo", 8.f), {"ring", 12.f}})
        b.Panel(name, {}, {.color = gold, .corners = 60, .rim = width})->receivesTouches = false;
    auto fox = b.Group("fox", Size(860, sheetHeight), [&] {
        b.Box("sheet", Fill(), [&] {
            // The head is 430 high but rises only 370 above the sheet, so its lowest 60 lie behind
            // the paper, which is built after it.
            b.Image("fur", Top(-headHeight).Sized(430, 430), "tutorial_fox")->receivesTouches = false;
            b.Panel("paper", Fill(), Theme::card, [&] {
                auto words = b.Text("words", Centre(0, 2).Sized(wordsWidth, 236), Theme::titleSize);
                words->EditFormat().font = &Font::Title();
                words->EditFormat().isFitted = true;
                words->SetColor(Theme::ink);
            });
            for (float x : {-290.f, 290.f})
                b.Panel("fur", Top(-44).Moved(x, 0).Sized(124, 92),
                    {.color = Color::Hex(0xff6b1a), .corners = 42, .edge = 8});
            b.Group("more", Bottom(-44).Sized(400, 68), [&] {
                b.Panel("plate", Fill(), {.color = Theme::navy.WithAlpha(0.7f), .corners = Theme::round},
                    [&] { b.Caption("caption", Stretch(30, 6, 30, 8), Theme::textSize, "TAP_TO_CONTINUE"); });
            });
        });
    });
    // A tap on the fox goes through to the veil, so he can't block the thing he talks about.
    fox->blocksTouches = false;
    b.Text("legal", Bottom(60).Sized(1000, 110), Theme::smallSize, "TUTORIAL_STEP_02_POLICY")
        .With<UIOpenHyperlink>()
        .With<Text>([](Text& legal) { // on the paper below
            legal.SetColor(Theme::softInk);
            legal.SetShadow(0);
        })
        .Hidden();
    b.Image("hand", Size(170, 170), "tutorial_hand")->receivesTouches = false;
}

void AddGuideView(Views& views)
{
    views.Add<GuideView>(BuildGuide);
}

}
