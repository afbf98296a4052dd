#pragma once

#include "framework/Manager.h"
#include "shared/Items.h"

#include <map>

namespace Game {

// What the player has won but hasn't seen arrive yet. It is his, whatever happens to the show that brings it:
// whoever leaves the game gets it at once.
class ItemCredits : public Manager {
public:
    using Id = uint32_t;

    Id Add(std::function<void()> credit, ItemDefinition item = {});
    void Pay(Id id); // once; nothing happens if that has been done
    void PayAll();

    // For whoever stores what the player has: the game may end without a word.
    int64_t CountOwed(const Item& item) const;

    void Dispose() override;

protected:
    void Initialize() override;

private:
    struct Credit {
        std::function<void()> pay;
        ItemDefinition item;
    };
    std::map<Id, Credit> _credits;
    Id _last = 0;
};

}
