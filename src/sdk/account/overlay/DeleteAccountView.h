#pragma once

#include "base/DateTime.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace Engine {
class Build;
}

namespace ZandorraSDK {

// Leads to the deletion of the account or, while one is pending, tells its day and leads to its end. It lies
// at the bottom of a page, where no thumb comes by accident.
class DeleteAccountView : public Component {
public:
    SLOT(Button, deleteAccount);
    SLOT(LayoutRect, pending);
    SLOT(Text, date);
    SLOT(Button, cancelDeletion);

    // None: no deletion is pending.
    void Show(std::optional<DateTime> day);
};

void BuildDeleteAccountView(Build& b);

}
