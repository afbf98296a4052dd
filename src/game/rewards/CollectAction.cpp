/*
 * Shows a collected item over its place on the board, then sends it to its counter. Run goes
 * through the steps in order: find a free place, pop in, count up to the boosted amount if there
 * is one, then fade while FlyRewardsAction takes over. The boost changes the item itself, so the
 * flight shows what was seen last.
 */
#include "game/rewards/CollectAction.h"

#include "app/helpers/PriceFormat.h"
#include "base/Waits.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "game/rewards/FlyRewardsAction.h"

namespace Game {

using namespace Placement;

namespace {

class CollectAnimationView : public Component {
public:
    SLOT(Image, picture);
    SLOT(LayoutRect, label);
    SLOT(Text, amount);
};

Tween PopIn(const Ref<Component>& part)
{
    // Set at once, so that a part whose tween starts later is already small while it waits.
    part->GetTransform()->SetLocalScale(Vec3(0.1f));
    return Tween::Scale(part, 1, 0.4f).With(Ease::OutBack);
}

std::string WriteAmount(int64_t amount)
{
    return PriceFormat::Format(amount, 10);
}

}

Routine CollectAction::Run()
{
    auto view = _layers->Show<CollectAnimationView>(UILayer::HUD);
    _view = view->Object();
    view->GetTransform()->SetPosition(PlaceOnCanvas(*_item.Start));
    // Beside another one that hasn't set off yet.
    constexpr float width = 260;
    Vec3 place = view->GetTransform()->LocalPosition();
    for (const Ref<CollectAnimationView>& find : _view->Parent()->FindAllBelow<CollectAnimationView>()) {
        Vec3 other = find->GetTransform()->LocalPosition();
        // One that is fading has an alpha below 1 and no longer counts. The shift goes towards the
        // middle: beside one at x = 300 this view moves to 40, beside one at -100 to 160.
        if (find != view && find->Object()->Get<CanvasGroup>()->Alpha() == 1 &&
            distance(other, place) < width)
            view->GetTransform()->SetLocalPosition(Axis::X, other.x + (other.x > 0 ? -width : width));
    }
    view->picture->SetSprite(Assets::Load<Sprite>(_item.Picture));
    view->amount->SetText(_item.Words.empty() ? WriteAmount(_item.Amount) : _item.Words);
    PopIn(view->picture);
    // The label ends last, after 0.1 + 0.4 = 0.5 s, so waiting for it covers the picture as well.
    co_await PopIn(view->label).After(0.1f);
    co_await Seconds(0.5);

    if (_item.BoostedAmount > 0) {
        if (!_item.BoosterPicture.empty()) {
            // Kept in the item because the flight below reads its picture from there.
            _item.Picture = _item.BoosterPicture;
            view->picture->SetSprite(Assets::Load<Sprite>(_item.Picture));
        }
        if (_item.BoosterColor)
            view->amount->SetColor(*_item.BoosterColor);
        Tween::PunchScale(view->picture, Vec3(0.5f), 0.4f, 3);
        co_await CountIn(view->amount, _item.Amount, _item.BoostedAmount, 0.3f, WriteAmount);
        co_await Seconds(0.4);
    }

    // Not awaited, so the pieces set off while the view fades. They start from its picture, and
    // the view itself stays until Dispose.
    Tween::Fade(_view, 0, 0.2f);
    AddAction<FlyRewardsAction>(RewardFlight{.Amount = _item.Pieces,
        .Picture = _item.Picture,
        .Start = view->picture->GetTransform(),
        .End = _item.End,
        .Radius = 0.5f});
}

void CollectAction::Dispose()
{
    Destroy(_view);
}

// --- How it looks

static void BuildCollectAnimation(Build& b)
{
    b.Lie(Size(400, 400));
    // Lets taps through to what lies below. Run also reads the alpha of this group to tell which
    // views are still waiting.
    b.Root()->Add<CanvasGroup>()->blocksTouches = false;
    b.Image("picture", Centre(0, 200).Sized(220, 220), "icon_event");
    b.Panel("label", Centre(0, 70).Sized(220, 84), Theme::pill,
        [&] { b.Caption("amount", Fill(), Theme::buttonSize); });
}

void AddCollectAnimation(Views& views)
{
    views.Add<CollectAnimationView>(BuildCollectAnimation);
}

}
