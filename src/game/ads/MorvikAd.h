#pragma once

namespace Game {

class ModuleManager;

// Lets the bird come and offer what an advertisement pays.
void AddMorvikAd(ModuleManager& modules);

}
