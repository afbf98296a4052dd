#pragma once

#include "engine/assets/Build.h"
#include "game/rewards/RewardCells.h"

namespace Game {

// Something to choose, and the button on which it stands.
class ChoiceView : public Component {
public:
    SLOT(RewardCellsView, rewards);
    SLOT(Button, pick);
    SLOT(Text, discount); // on a badge, which is hidden until somebody shows it
    OPTIONAL(Text, off);  // how much less it costs, also hidden
};

// A stage with a curtain, where the player chooses one thing of several.
class ChoiceStageView : public Component {
public:
    SLOT(Text, title);
    SLOT(Row, choices);
    TEMPLATE(ChoiceView, choice);
    SLOT(Button, close);

    // The children stand behind the choices.
    static void Build(Engine::Build& b, std::string_view title, const Build::Children& hero);

    std::vector<Ref<ChoiceView>> Show(const std::vector<Rewards>& things);
};

}
