#pragma once

#include "sdk/files/KitFiles.h"
#include "sdk/shop/orders/StoredOrder.h"

namespace ZandorraSDK {

struct IapLocalData : Record {
    std::optional<int64_t> userId; // whose it is; earlier versions did not note it
    List<StoredOrder> pendingOrders;
    List<StoredOrder> backupOrders; // of which the store knows more
    Map<String, Json> logicStates;  // by the kinds of offer logics

    FIELDS(Record, FIELD(userId, "uid", leftOutWhenNull), FIELD(pendingOrders, "pord"),
        FIELD(backupOrders, "bord"), FIELD(logicStates, "lsrd", leftOutWhenNull))
};

// What the shop knows of its player beside the history, in one file: each change is there as a whole or not
// at all.
class IapLocalStorage final : public Manager {
public:
    static const KitFile file;

    Task<> Load();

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
