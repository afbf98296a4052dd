/*
 * Shows the token balance on the button's badge, refreshes it whenever the inventory changes, and
 * opens the event's window on a tap.
 */
#include "features/thimbles/ThimblesButton.h"

#include "features/thimbles/GameThimblesManager.h"
#include "game/items/InventoryManager.h"
#include "ui/core/UILinkStorageManager.h"

namespace Game {

void ThimblesButton::Bind()
{
    _links->Link(UILinkKey::ThimblesEvent_Button, _view->picture);
    _view->countsStock = true;
    _inventory->STATE_CHANGED.Add(this, &ThimblesButton::ShowBalance);
    ShowBalance();
    // GetInfo gives none for an event that is over, and then no countdown is started.
    if (auto info = _thimbles->GetInfo(Info.Key))
        ShowTimeUntil(info->ThimbleState->ExpiresAt.ToUnixSeconds());
}

void ThimblesButton::ShowBalance()
{
    _view->ShowNews(int32_t(_thimbles->GetEventBalance(_thimbles->GetEvent(Info.Key))));
}

void ThimblesButton::OnClick()
{
    _thimbles->OpenWindow(Info.Key);
}

}
