#pragma once

#include "framework/actions/Flow.h"
#include "game/ITutorials.h"
#include "ui/core/UILinkKey.h"
#include "ui/windows/WindowData.h"

namespace Engine {
class CanvasGroup;
class Component;
}

namespace ZandorraSDK {
class UILayers;
}

namespace Game {

class GameStateManager;
class GuideView;
class LocalizationManager;
class TransitionManager;
class TutorialManager;
class UILinkStorageManager;
class WindowsManager;
class WindowsQueueManager;

// Explains something when the player meets it, and reads like the story that it tells:
//
//     Routine BetTutorial::Run()
//     {
//         co_await Idle();
//         Save(1); // from here on it isn't told again
//         _lobby->multiplier->FadeIn();
//         Say("TUTORIAL_MULTIPLIER");
//         co_await Tap(UILinkKey::Board_MultiplierButton); // dims the rest, points there, waits
//     }
//
// Its `TutorialRow` says when it begins. If the thing to be tapped goes away, the
// tutorial ends, and begins again at its next occasion. What it has hidden comes back then.
class Tutorial : public Flow {
public:
    TutorialType Type{};

    // Returns whether there is something to explain now.
    virtual bool IsDue() { return true; }
    // Returns whether the player has found out without the tutorial. This is asked at each start of the game.
    virtual bool IsKnown() { return false; }
    // While it waits for the board, another tutorial may explain what the throw leads to.
    bool WaitsForBoard() const { return _waitsForBoard; }

protected:
    // --- What the player sees

    void Say(std::string_view textKey); // appears with the next step
    void SayWords(std::string words);   // the same with a text that is ready
    Task<> Tap(UILinkKey target);       // nothing else can be tapped
    // Lets the player tap any of the targets. After so many seconds the hand points at the first one that can
    // be tapped.
    Task<> TapAny(std::vector<UILinkKey> targets, double after = 0);
    Task<> Listen(Ref<Component> lit = {}); // until the player taps anywhere
    Task<> Listen(UILinkKey lit);
    void Hide(std::initializer_list<UILinkKey> parts);
    void Hide(const Ref<Component>& part);
    void ShowAgain(UILinkKey part);
    void ShowAgain(); // all of them

    // Returns the keys of all things of a kind, which follow each other.
    static std::vector<UILinkKey> Keys(UILinkKey first, int32_t count);
    static Ref<Component> FindAround(const Ref<Component>& part); // what it is a part of, if it is there

    // --- What it waits for

    Task<> Idle(); // the board waits for the player, and nothing else is open
    Task<> Closed(WindowId window);
    Task<> Uncovered(); // the clouds on the way to another player have gone

    // --- What others know of it

    int32_t Progress() const;
    void Save(int32_t progress);
    void Report(int32_t subStep, const std::string& name) const;

    void Dispose() override;

    GuideView& Guide();

    Inject<GameStateManager> _states{this};
    Inject<TutorialManager> _manager{this};
    Inject<UILinkStorageManager> _links{this};
    Inject<WindowsManager> _windows{this};

private:
    Task<> Wait(std::vector<Ref<Component>> targets);
    Task<> Heed(Completion<bool> tap, Ref<Component> thing); // ends the tutorial if the thing goes away
    Task<std::vector<Ref<Component>>> Find(std::vector<UILinkKey> keys); // the targets that are there

    bool _waitsForBoard = false;
    Ref<GuideView> _guide;
    std::string _sentence; // for the next step
    std::vector<Ref<CanvasGroup>> _hidden;

    Inject<LocalizationManager> _texts{this};
    Inject<TransitionManager> _transition{this};
    Inject<UILayers> _layers{this};
    Inject<WindowsQueueManager> _queue{this};
};

}
