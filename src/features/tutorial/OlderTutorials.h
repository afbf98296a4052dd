#pragma once

namespace Game {

class TutorialManager;

// Replaces the tutorials by an earlier set, for comparison. Those that were the same then stay as they are.
void TellOlderTutorials(TutorialManager& tutorials);

}
