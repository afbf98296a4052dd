#pragma once

#include "base/Enum.h"

#include <variant>

namespace Game {

// The tabs of the panel, in their order.
ENUM(CheatCategory, (Common), (TargetCells), (Logs), (Boosters), (Packs), (Segmentation), (Tourneys),
    (Vibration), (Windows), (Services), (CameraConfig));

enum class CheatPlace { Offline, Online, Everywhere };

// --- What its row looks like. A value is shown as it is when the panel opens.

struct CheatButton {
    std::function<void()> Do;
    std::function<std::string()> Caption; // none: the cheat's label
};

struct CheatNumber {
    std::function<int64_t()> Get; // none: the field is empty at first
    std::function<void(int64_t)> Set;
};

struct CheatChoice {
    std::vector<std::string> Options;
    std::function<int32_t()> Get;
    std::function<void(int32_t)> Set;
};

struct CheatSwitch {
    std::function<bool()> Get;
    std::function<void(bool)> Set;
};

struct CheatSlider {
    float Min, Max;
    std::function<float()> Get;
    std::function<void(float)> Set;
};

struct CheatTexts {
    std::function<std::array<std::string, 2>()> Get;
    std::function<void(const std::string&, const std::string&)> Set;
    std::array<const char*, 2> Hints{"Field", "Value"};
};

// A shortcut through the game: a row of the panel.
struct Cheat {
    CheatCategory Tab;
    CheatPlace Place;
    std::string Label;
    std::variant<CheatButton, CheatNumber, CheatChoice, CheatSwitch, CheatSlider, CheatTexts> Kind;
};

}
