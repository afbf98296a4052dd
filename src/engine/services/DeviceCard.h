#pragma once

#include "base/Task.h"

// A card that the phone itself shows above everything else.
namespace Engine {

class SceneObject;
struct StoreProduct;

// Asks the player before the store takes money. This store takes none, and says so.
Task<bool> AskForPayment(StoreProduct product);

// A desktop has no gallery: the player drags a picture onto the window. Returns its path, which is empty if
// the player doesn't want to.
Task<std::string> AwaitDroppedPicture();

// Covers the screen for two seconds. Nothing is sold there.
Task<> ShowAdvertisement();

bool IsDeviceAsking();                      // then the back key is for the card
bool IsOfDevice(const SceneObject& object); // such a card, which the game can't take away

}
