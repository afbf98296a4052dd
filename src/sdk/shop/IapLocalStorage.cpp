/*
 * Reads the shop's local data from its file and writes it back as a whole after each change.
 */
#include "sdk/shop/IapLocalStorage.h"

namespace ZandorraSDK {

const KitFile IapLocalStorage::file{"zandorra/iap.data-v3", "zandorra/iap-test-v3.data", &KitPasswords::Shop};

Task<> IapLocalStorage::Load()
{
    // Replaces all data in memory, so changes should wait until loading is done. If nothing could
    // be read, it starts empty.
    _data = (co_await _files->ReadLater<IapLocalData>(file)).value_or(IapLocalData());
}

void IapLocalStorage::Save()
{
    _files->Write(file, _data);
}

}
