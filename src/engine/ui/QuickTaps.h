#pragma once

namespace Engine {

// For a moment nothing feels a finger at the place that was touched last. Whoever taps quickly means what lay
// there before, not what has just come or been uncovered.
void CatchQuickTaps(float seconds = 0.3f);

}
