#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/experience/ExperienceUpgradePopup.h"

namespace Engine {
class Build;
class Views;
}

namespace Game {

// The picture of a level in gold, with a label across its rim.
class LevelMedalView : public Component {
public:
    SLOT(Image, picture);
    SLOT(LayoutRect, label);
    SLOT(Text, words);

    void Show(const ExperienceLevel& level, std::string_view news);
};

void AddLevelMedal(Views& views);

}
