/*
 * Grants reach the purchase manager on two paths. A new one goes through `HandOver`, and those of
 * earlier runs go through `Begin`, together with the ids in `Taken`. `Take` adds to that list and
 * stores it, and `Restore` reads it back.
 */
#include "game/shop/OfflineGrants.h"

#include "base/Waits.h"
#include "game/board/GameMissionsProcessor.h"
#include "game/shop/ZandorraIapManager.h"
#include "sdk/account/IZandorraIdService.h"
#include "sdk/files/KitFiles.h"
#include "server/GrantedPurchases.h"

namespace Game {

void OfflineGrants::Initialize()
{
    Manager::Initialize();
    _shop->GRANTED.Add(this, [this](const SampleOrder& order) { HandOver(ToPurchase(order)); });
    _progress->PROGRESS.Add(this, [this](GameActionType action, int32_t count) {
        _shop->Report(_account->GetAccountInternalUserId(), int32_t(action), count);
    });
}

// Not before the shop's own memory of it is safe: else the player could have it again after a sudden end.
Task<> OfflineGrants::HandOver(Profile::PurchaseDto purchase)
{
    // `purchase` is a copy, because this coroutine goes on after the temporary it was made from is
    // gone.
    co_await NextFrame();
    co_await _files->WriteOut();
    _iap->ProcessPurchase(purchase);
}

// An id that the shop doesn't know changes nothing, so nothing is stored for it.
void OfflineGrants::Take(const String& orderId)
{
    if (!_shop->FindLast([&](const SampleOrder& order) { return order.orderId == orderId; }))
        return;
    _state.Taken.push_back(orderId);
    _storage->Store(*this);
}

void OfflineGrants::Restore()
{
    // Without a stored state, no order counts as taken.
    _state = _storage->Read<OfflineGrantsState>(File()).value_or(OfflineGrantsState());
}

void OfflineGrants::Begin()
{
    if (!_shop->OrderRefs.empty())
        _iap->SetState(GetGranted(_shop->Orders(), _state.Taken));
}

std::function<std::string()> OfflineGrants::Text() const
{
    return [state = _state] { return ToJson(state); };
}

}
