#pragma once

#include "sdk/files/KitFiles.h"
#include "sdk/shop/history/IapHistoryOrder.h"
#include "sdk/shop/orders/StoredOrder.h"

namespace ZandorraSDK {

struct IapLocalData : Record {
    static constexpr int32_t newestCacheVersion = 4;

    std::optional<int64_t> userId; // whose it is; earlier versions did not note it
    uint64_t nonce = 0;            // of the history, as the server knows it
    List<IapHistoryOrder> historyOrders;
    List<StoredOrder> pendingOrders;
    List<StoredOrder> backupOrders; // of which the store knows more
    Map<String, Json> logicStates;  // by the kinds of offer logics
    int32_t cacheVersion = newestCacheVersion;

    FIELDS(Record, FIELD(userId, "uid", leftOutWhenNull), FIELD(nonce, "n"), FIELD(historyOrders, "hord"),
        FIELD(pendingOrders, "pord"), FIELD(backupOrders, "bord"),
        FIELD(logicStates, "lsrd", leftOutWhenNull), FIELD(cacheVersion, "cave"))
};

// What the shop knows of its player, in one file: each change is there as a whole or not at all.
class IapLocalStorage final : public Manager {
public:
    void Load();

    const IapLocalData& Data() const { return _data; }

    template <class Function> void Change(Function function)
    {
        function(_data);
        Save();
    }

private:
    void Save();

    Inject<KitFiles> _files{this};

    IapLocalData _data;
};

}
