/*
 * Registers the city manager with the game's context and the animal's template with the views.
 */
#include "game/places/Places.h"

#include "engine/assets/Views.h"
#include "game/places/AnimalView.h"
#include "game/places/GameCityVisualManager.h"

namespace Game {

void InstallPlaces(IContext& game)
{
    game.Install<GameCityVisualManager>();
    AddAnimalView(Views::Get());
}

}
