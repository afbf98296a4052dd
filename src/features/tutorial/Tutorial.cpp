/*
 * Supplies the steps from which a tutorial's Run is written, and ties them to the guide, the
 * buttons on the screen and the manager that stores progress. Words are kept in _sentence until a
 * step shows the guide. That step then waits on a completion, which is set to true by a tap and to
 * false when the watched thing disappears. A false result ends the tutorial, and Dispose gives
 * back what was hidden and sends the guide away.
 */
#include "features/tutorial/Tutorial.h"

#include "app/settings/LocalizationManager.h"
#include "base/Waits.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "features/tutorial/GuideView.h"
#include "features/tutorial/TutorialManager.h"
#include "framework/context/IContext.h"
#include "framework/views/UILayers.h"
#include "game/board/GameStateManager.h"
#include "game/queue/WindowsQueueManager.h"
#include "ui/core/TransitionManager.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

// --- What the player sees

GuideView& Tutorial::Guide()
{
    // The guide is made at first use, and again after Idle has sent the last one away.
    if (!_guide) {
        _guide = _layers->Show<GuideView>(UILayer::NOTIFICATION);
        _context->GetInjector().Inject(*_guide);
    }
    return *_guide;
}

void Tutorial::Say(std::string_view textKey)
{
    SayWords(_texts->Get(textKey));
}

void Tutorial::SayWords(std::string words)
{
    _sentence = std::move(words);
}

Task<> Tutorial::Tap(UILinkKey key)
{
    auto targets = co_await Find({key});
    // The exchange empties the sentence, so a step without a new Say shows no old words.
    Guide().Show(targets.front(), GuideManner::Tap, std::exchange(_sentence, {}));
    co_await Wait(targets);
}

Task<> Tutorial::TapAny(std::vector<UILinkKey> keys, double after)
{
    auto targets = co_await Find(keys);
    auto canBeTapped = [](const Ref<Component>& target) {
        return target->Object()->FindBelow<Button>()->IsInteractable();
    };
    auto first = std::ranges::find_if(targets, canBeTapped);
    // If none can be tapped yet, the hand still points at the first target found.
    Guide().Show(first != targets.end() ? *first : targets.front(), GuideManner::Hint,
        std::exchange(_sentence, {}), after);
    co_await Wait(targets);
}

// Waits for the targets, because parts of the screen may still be on their way.
Task<std::vector<Ref<Component>>> Tutorial::Find(std::vector<UILinkKey> keys)
{
    constexpr double patience = 10; // seconds
    auto isThere = [this](UILinkKey key) { return _links->HasKey(key); };
    // One target is enough to go on. Those that are missing at that moment are left out of the
    // result.
    co_await UntilOrLate([&] { return std::ranges::any_of(keys, isThere); }, patience);
    std::vector<Ref<Component>> found;
    for (UILinkKey key : keys) {
        if (isThere(key))
            found.push_back(_links->GetComponent(key));
    }
    // Callers take the first element without a check, so an empty result must not reach them. They
    // rely on an ended tutorial not going on after this wait.
    if (found.empty()) {
        Complete(false);
        co_await NextFrame();
    }
    co_return found;
}

Task<> Tutorial::Wait(std::vector<Ref<Component>> targets)
{
    Completion<bool> tap;
    for (const Ref<Component>& target : targets) {
        Ref<Button> button = target->Object()->FindBelow<Button>();
        // The play button reports the press and not the finished click, because it acts as soon as
        // it is touched.
        bool actsAtOnce = target == _links->GetComponent(UILinkKey::Board_PlayButton);
        (actsAtOnce ? button->PRESSED : button->CLICKED).Add(this, [tap] { tap.Set(true); });
    }
    // Only the first target is watched for going away, though a tap on any of them counts.
    co_await Heed(tap, targets.front());
}

Task<> Tutorial::Heed(Completion<bool> tap, Ref<Component> thing)
{
    // Runs beside the wait below. A Ref turns false once its component is gone, and then the
    // completion gets false in place of a tap.
    Start([tap, thing]() -> Routine {
        co_await Until([&] { return !thing; });
        tap.Set(false);
    });
    if (!co_await tap.GetTask()) {
        Complete(false);
        co_await NextFrame();
    }
    Guide().Rest();
}

Task<> Tutorial::Listen(Ref<Component> lit)
{
    constexpr double secondsToLook = 0.2, secondsToRead = 0.8;
    Guide().Show(lit, GuideManner::Light, std::exchange(_sentence, {}));
    // With nothing lit, the guide itself is watched, so the wait also ends if the guide goes away.
    Ref<Component> thing = lit ? lit : Ref<Component>(_guide);
    co_await Until([this] { return _guide->IsSeen(); });
    co_await Seconds(secondsToLook);
    _guide->Sparkle();
    co_await Seconds(secondsToRead);
    Completion<bool> tap;
    // Taps count only from here, at least one second (0.2 + 0.8) after the guide is fully seen.
    // The guide's CanGoOn turns true through this listener, too.
    EventToken token = Guide().veil->TAPPED.Add(this, [tap] { tap.Set(true); });
    co_await Heed(tap, thing);
    // Without this, CanGoOn would already be true for the next sentence.
    Guide().veil->TAPPED.Remove(token);
}

Task<> Tutorial::Listen(UILinkKey lit)
{
    co_await Listen((co_await Find({lit})).front());
}

void Tutorial::Hide(std::initializer_list<UILinkKey> parts)
{
    for (UILinkKey part : parts)
        Hide(_links->GetComponent(part));
}

void Tutorial::Hide(const Ref<Component>& part)
{
    if (!part)
        return;
    // A fade that is still running could otherwise go on changing the part after it is hidden.
    Tween::KillAll(part->Object());
    _hidden.push_back(part->Object()->GetOrAdd<CanvasGroup>());
    _hidden.back()->SetVisible(false);
}

void Tutorial::ShowAgain(UILinkKey key)
{
    Ref<Component> part = _links->GetComponent(key);
    // A part that isn't in the list is left alone, so showing it twice doesn't fade it in again.
    std::erase_if(_hidden, [&](const Ref<CanvasGroup>& hidden) {
        bool isWanted = hidden && part && hidden->Object() == part->Object();
        if (isWanted) {
            hidden->SetVisible(true);
            hidden->SetAlpha(0);
            Tween::Fade(hidden, 1, 0.3f);
        }
        return isWanted;
    });
}

void Tutorial::ShowAgain()
{
    // The list is emptied first, so Dispose finds nothing left to do. A part may have gone with
    // its screen in the meantime.
    for (const Ref<CanvasGroup>& hidden : std::exchange(_hidden, {})) {
        if (hidden)
            hidden->SetVisible(true);
    }
}

void Tutorial::Dispose()
{
    ShowAgain();
    if (_guide)
        _guide->Leave();
}

// --- What it waits for

Task<> Tutorial::Idle()
{
    if (_guide)
        std::exchange(_guide, nullptr)->Leave();
    // Lets the manager start another tutorial during a throw. That one then stands last among the
    // running, so IsTelling stays false here until it has ended.
    _waitsForBoard = true;
    co_await Until([this] { return _manager->IsTelling(*this) && _queue->IsPlayerFree(); });
    _waitsForBoard = false;
    Guide().Rest();
}

Task<> Tutorial::Closed(WindowId window)
{
    co_await Until([this, window] { return !_windows->IsOpened(window); });
}

Task<> Tutorial::Uncovered()
{
    co_await Until([this] { return !_transition->IsVisible(); });
    Guide().Rest();
    co_await Seconds(0.3);
}

// --- What others know of it

int32_t Tutorial::Progress() const
{
    return _manager->GetProgress(Type);
}

void Tutorial::Save(int32_t progress)
{
    _manager->Save(Type, progress);
}

void Tutorial::Report(int32_t subStep, const std::string& name) const
{
    _manager->Report(Type, subStep, name);
}

std::vector<UILinkKey> Tutorial::Keys(UILinkKey first, int32_t count)
{
    std::vector<UILinkKey> keys;
    // The keys must have consecutive values: a count of 5 gives the first key and the four after
    // it.
    for (int32_t i = 0; i < count; ++i)
        keys.push_back(UILinkKey(int32_t(first) + i));
    return keys;
}

Ref<Component> Tutorial::FindAround(const Ref<Component>& part)
{
    return part ? Ref<Component>(RectOf(*part->Object()->Parent())) : nullptr;
}

}
