#pragma once

#include "base/Record.h"

namespace Game {

// The name and the pictures of an event with a currency of its own.
struct GameThimbleUIData : Record {
    String Icon;
    String Name;
    String CurrencyIcon;
    String ChestIcon;
    String ChestAnimation;
    int32_t ChestMinAmount = 2; // a floor that pays so many things has a chest in their place; 0: none has

    FIELDS(Record, FIELD(Icon), FIELD(Name), FIELD(CurrencyIcon), FIELD(ChestIcon), FIELD(ChestAnimation),
        FIELD(ChestMinAmount))
};

}
