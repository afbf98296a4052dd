#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Indicators.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/Text.h"
#include "framework/context/Inject.h"

namespace Engine {
class Confetti;
class Views;
}

namespace Game {

class WindowsManager;

// Dims the screen but for one place. While `isClosed` is set, touches only go through there.
class GuideVeil : public Image, public ClickHandler {
public:
    Event<> TAPPED;
    bool isClosed = true;
    Rect opening;

    bool AcceptsTouch(const Vec2& screenPoint, const Ref<Camera>&) const override
    {
        return isClosed && !opening.Contains(RectOf(*this)->ScreenToLocal(screenPoint));
    }
    void OnPointerClick(PointerEvent&) override { TAPPED.Invoke(); }
};

enum class GuideManner {
    Light, // lights up the thing, if there is one; no touch goes through
    Tap,   // it has to be tapped, and nothing else can be
    Hint,  // it may be tapped
};

// A fox who says a sentence, and a hand that points at what it is about. When something opens in front of
// that, the guide hides until it is closed.
class GuideView : public Component, public Injectable {
public:
    using Needs = CanvasGroup;

    SLOT(GuideVeil, veil);
    SLOT(Image, ring);
    SLOT(Image, echo);
    SLOT(Image, hand);
    SLOT(Confetti, confetti);
    SLOT(CanvasGroup, fox);
    SLOTS(Image, fur);       // all parts of the fox
    SLOT(LayoutRect, sheet); // which the fox holds in its paws
    SLOT(Text, words);
    SLOT(Text, legal);
    SLOT(CanvasGroup, more);

    std::vector<Ref<Component>> companions; // that belong to the target and are lit with it
    float thingSize = 300;                  // of a thing on the board, in units of the canvas

    // If all else has to be seen, the fox only holds a strip of paper over these words.
    Ref<Component> covered;

    void Show(const Ref<Component>& target, GuideManner manner, std::string_view sentence, double after = 0);
    void PointAt(const Ref<Component>& target) { _target = target; } // while it is shown
    void ShowLegalPages();
    void ThrowConfetti() { SetActive(confetti, true); }
    void Sparkle(); // around the target
    void Rest();    // for a moment still locks all touches, because the next sentence may follow
    void Leave();

    bool IsSeen() const { return _isShown && _alpha == 1; }
    bool CanGoOn() const { return veil->TAPPED.Count() > 0; }

    void OnLateUpdate() override;

private:
    bool IsInFront() const;
    Rect TargetRect() const;
    Rect RectOfThing(const Component& thing) const;
    void LightUp(const Rect& target);
    void PlaceFox(const Rect& target);

    GuideManner _manner{};
    Ref<Component> _target;
    bool _isShown = false;
    bool _isLeaving = false;
    double _shownAt = 0, _restEnd = 0;
    int32_t _windowsBelow = 0; // how many windows were open when it appeared
    float _alpha = 0;
    Rect _light;

    Inject<WindowsManager> _windows{this};
};

void AddGuideView(Views& views);

}
