#include "sdk/shop/IapLocalStorage.h"

namespace ZandorraSDK {

static const KitFile file{"zandorra/iap.data-v3", "zandorra/iap-test-v3.data", &KitPasswords::Shop};

void IapLocalStorage::Load()
{
    _data = _files->Read<IapLocalData>(file).value_or(IapLocalData());
    if (_data.cacheVersion != IapLocalData::newestCacheVersion) {
        _data.cacheVersion = IapLocalData::newestCacheVersion;
        _data.nonce = 0; // the history has to come anew
    }
}

void IapLocalStorage::Save()
{
    _files->Write(file, _data);
}

}
