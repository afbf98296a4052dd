#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Indicators.h"
#include "engine/ui/Text.h"

namespace Engine {
class Views;
}

namespace Game {

// The first picture of all, which the splash scene shows already.
class PreloaderView : public Component {
public:
    using Needs = CanvasGroup;

    SLOTS(Text, words, 2); // of the game's name, each on a board of its own
    SLOT(ProgressBar, progress);
    SLOT(Image, roller); // a die that rolls along with the bar's end
    SLOT(Text, tip);
    SLOT(LayoutRect, picture); // all but the die that the fox throws in the end
    SLOT(Image, thrown);
    SLOTS(Image, ends); // of the path, which only tablets show

    void ShowName(std::string_view name); // a line for each board
    void MoveTo(float part, float seconds);

    void Show();
    void Leave(); // the fox throws a die at the player, and behind it is the game
    bool CoversGame() const;

    void OnSizeChanged() override;

private:
    void PlaceEnd(float part);

    bool _isLeaving = false;
    float _part = 0;
    Tween _leaving;
};

void AddLoadingScreen(Views& views);

}
