#pragma once

#include "framework/Manager.h"

#include <map>

namespace Game {

// What the player has won but hasn't seen arrive yet. It is his, whatever happens to the show that brings it:
// whoever leaves the game gets it at once.
class ItemCredits : public Manager {
public:
    using Id = uint32_t;

    Id Add(std::function<void()> credit);
    void Pay(Id id); // once; nothing happens if that has been done
    void PayAll();

    void Dispose() override;

protected:
    void Initialize() override;

private:
    std::map<Id, std::function<void()>> _credits;
    Id _last = 0;
};

}
