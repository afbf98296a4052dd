#pragma once

#include "base/Enum.h"
#include "base/Event.h"
#include "engine/motion/Tween.h"
#include "framework/Manager.h"

namespace Engine {
class Views;
}

namespace ZandorraSDK {
class UILayers;
}

namespace Game {

class LocalizationManager;
class SpriteManager;
class TransitionScreenView;

ENUM(TransitionType, (Default), (BankHeist), (AttackOpponent));

// Covers the board on the way to another player, and tells whose city or safe it is.
class TransitionManager : public Manager {
public:
    Event<bool> COVERED; // the HUD makes room, or comes back

    bool IsVisible() const;

    Tween Show(); // ends when the board is covered
    void Hide(TransitionType type, const std::string& opponentName, const std::string& opponentAvatar,
        int64_t userId);
    Task<> ShowAndHide(); // on the way back
    void ForceHide();     // when something has gone wrong

protected:
    void Initialize() override;

private:
    Routine Uncover();

    Ref<TransitionScreenView> _view;

    Inject<UILayers> _layers{this};
    Inject<SpriteManager> _sprites{this};
    Inject<LocalizationManager> _texts{this};
};

void AddTransitionScreen(Views& views);

}
