#pragma once

#include "engine/assets/Build.h"
#include "server/Opponents.h"
#include "ui/core/TransitionView.h"

namespace Game {

class SpriteManager;

// A player's face on a medal. The animals' ears reach over its rim; a photo is cut to a disc.
class FaceView : public Component {
public:
    SLOT(Mask, disc);
    SLOT(Image, avatar);

    void Show(const PlayerInfo& player, SpriteManager& sprites);
};

// A player's face without a medal, unless it is a photo.
class HeadView : public Component {
public:
    SLOT(Image, animal);
    SLOT(FaceView, medal);

    void Show(const PlayerInfo& player, SpriteManager& sprites);
};
void PutHead(Build& b, const char* name, const Place& place, float size);

// The way to another player: two halves clash, each with a face.
class VersusView : public TransitionView {
public:
    SLOT(FaceView, player);
    SLOT(FaceView, opponent);
    SLOT(Text, name);         // the opponent's
    SLOTS(CanvasGroup, clash); // all that bursts out of the middle
    SLOT(Image, weapon);
    SLOT(Text, words);

    Tween Show();
    Tween Hide() override;
    void ShowOpponent(const PlayerInfo& info, SpriteManager& sprites);

private:
    void Clash();
};

// The player's own face hops home along the stones.
class HomePictureView : public Component {
public:
    SLOT(FaceView, player);
    SLOT(LayoutRect, clouds);

    void Begin(const PlayerInfo& info, SpriteManager& sprites);

private:
    void PlaceFace(float hops);
};

// The way back, which opens like a cupboard: each half shows its part of the whole picture.
class HomeView : public TransitionView {
public:
    SLOTS(HomePictureView, pictures, 2);
};

void AddTransitionPictures(Views& views);

}
