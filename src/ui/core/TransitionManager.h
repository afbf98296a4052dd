#pragma once

#include "base/Enum.h"
#include "base/Event.h"
#include "engine/motion/Tween.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class UILayers;
}

namespace Game {

struct PlayerInfo;
class LocalizationManager;
class SpriteManager;
class TransitionView;

ENUM(TransitionType, (Default), (BankHeist), (AttackOpponent));

// Covers the board on the way to another player, and tells who meets whom and what for.
class TransitionManager : public Manager {
public:
    Event<bool> COVERED; // true: the HUD makes room; false: it comes back

    bool IsVisible() const;

    Tween Show(TransitionType type, const PlayerInfo& player); // ends when the board is covered
    void Hide(const PlayerInfo& opponent);
    Task<> ShowAndHide(PlayerInfo player); // on the way back
    void ForceHide();                             // when something has gone wrong

private:
    template <class View> Ref<View> Begin();
    Routine Uncover(double seconds);

    Ref<TransitionView> _view; // of the last way

    Inject<UILayers> _layers{this};
    Inject<SpriteManager> _sprites{this};
    Inject<LocalizationManager> _texts{this};
};

}
