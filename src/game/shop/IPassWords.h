#pragma once

namespace Game {

// What the player reads after buying a pass, by its keys, and the picture above. An offer can have its own.
struct PassWords {
    const char* Title;
    const char* Description;
    const char* Picture;
};

// The feature that sells passes says how they are handed over. Without it nobody can buy one.
class IPassWords {
public:
    virtual ~IPassWords() = default;
    virtual PassWords WordsForBoughtPass() const = 0;
};

}
