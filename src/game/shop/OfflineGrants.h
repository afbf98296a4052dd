#pragma once

#include "base/Task.h"
#include "clients/profile/ItemRecords.h"
#include "framework/Manager.h"
#include "server/states/GameStorageManager.h"

namespace ZandorraSDK {
class IZandorraIdService;
class SampleShop;
}

namespace Game {

class GameMissionsProcessor;
class ZandorraIapManager;

RECORD(OfflineGrantsState, Record, (List<String>) Taken); // the ids of their orders

// Replaces the profile service in a game without services: hands over what the shop has granted, again at
// each start until the player takes it, and tells the shop what the player does.
class OfflineGrants : public Manager, public IStoredState {
public:
    void Take(const String& orderId);

protected:
    void Initialize() override;

private:
    Task<> HandOver(Profile::PurchaseDto purchase);

    StateFile File() const override { return StateFile::Purchases; }
    void Restore() override;
    void Begin() override;
    std::function<std::string()> Text() const override;

    OfflineGrantsState _state;

    Inject<GameMissionsProcessor> _progress{this};
    Inject<GameStorageManager> _storage{this};
    Inject<IZandorraIdService> _account{this};
    Inject<KitFiles> _files{this};
    Inject<SampleShop> _shop{this};
    Inject<ZandorraIapManager> _iap{this};
};

}
