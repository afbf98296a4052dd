#pragma once

#include "framework/Manager.h"
#include "game/items/Reward.h"
#include "sdk/shop/logics/OfferTaskChain.h"
#include "server/RpcPayload.h"

#include <set>

namespace ZandorraSDK {
class OfferProgressChainService;
class OfferTaskChainService;
}

namespace Game {

class GameItemsManager;
class GameNotifyManager;
class OwedItems;
class ToastManager;
class WindowsQueueManager;
class ZandorraIapManager;

// Brings the player what chains, errands, passes and ball clubs pay. The shop agrees to a claim, and the
// profile service grants the prize in one of two ways: as a purchase, which has to be taken, or directly,
// which it tells by a message. Both carry the claim's payload.
//
//     auto prize = co_await _prizes->Receive(_stamps->Claim(key, Json::Of(payload)), payload);
class OfferPrizes : public Manager {
public:
    Event<const OfferTaskChainInfo&, const OfferTaskPayload&> TASK_CLAIMED; // with the task as it was before

    // Waits for the prize of a claim, which the player owns from then on. None if the shop refuses the claim:
    // it can be made again. The player also gets a prize for which nobody waits any more.
    Task<std::optional<Rewards>> Receive(Task<LogicClaimResult> claim, RpcPayload payload);

    // These claim the prize of a task that is done, and the next one of a chain of offers.
    Task<std::optional<Rewards>> ClaimTask(OfferTaskChainInfo task, std::string openId);
    Task<std::optional<Rewards>> ClaimCheckpoint(String chainKey, std::string openId);

protected:
    void Initialize() override;

private:
    Task<Rewards> AwaitPrize(String claimId, List<Entity> prize);
    Routine AskAgain(String claimId, List<Entity> prize);
    void Show(Rewards prize);
    Rewards Pay(const String& claimId, const List<Entity>& prize);
    Routine TakeLate(String claimId);
    Routine ClaimWhatWasLeft();

    std::set<String> _credited; // claims whose prize the service has added to the player's things
    std::set<String> _untold;   // claims whose prize waits until the service tells of its purchases
    std::set<String> _paid;     // claims whose prize the player has got here, but whose purchase isn't taken

    Inject<GameItemsManager> _items{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<OfferProgressChainService> _chains{this};
    Inject<OfferTaskChainService> _tasks{this};
    Inject<OwedItems> _owed{this};
    Inject<ToastManager> _toasts{this};
    Inject<WindowsQueueManager> _queue{this};
    Inject<ZandorraIapManager> _iap{this};
};

}
