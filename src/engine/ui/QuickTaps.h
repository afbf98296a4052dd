#pragma once

#include "base/Ref.h"

namespace Engine {

class SceneObject;

// For a moment nothing feels a finger at the place that was touched last. Whoever taps quickly means what lay
// there before, not what has just come or been uncovered.
void CatchQuickTaps();

// For a moment nothing in there feels a finger, since nobody can have aimed yet at what has just come.
// Whoever taps twice a second gets all that he taps.
void CatchBlindTaps(const Ref<SceneObject>& newcomer, float seconds = 0.35f);

}
