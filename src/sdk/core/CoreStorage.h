#pragma once

#include "sdk/core/CoreLocalData.h"
#include "sdk/files/KitFiles.h"
#include "sdk/requests/Requester.h"
#include "sdk/settings/ZandorraSettings.h"

namespace ZandorraSDK {

// Keeps the core record: in a file of the device, or on a server where the game runs elsewhere.
//
//     _core->Change([&](CoreLocalData& data) { data.language = "de"; });
class CoreStorage final : public Manager {
public:
    const CoreLocalData& Data() const { return _data; }

    template <class Function> void Change(Function function)
    {
        std::invoke(function, _data);
        Save();
    }

    // False: the server that has the record can't be reached.
    Task<bool> Load();

    HostedPlayer Player; // from the settings, unless the game tells it before the kit starts

protected:
    void Initialize() override;

private:
    struct Query;

    void Save();
    Task<> SendChanges();
    Map<String, Json> Changes() const;
    Query MakeQuery() const;
    KitServer Server() const;
    std::string Path(const char* operation) const;

    Inject<ZandorraSettings> _settings{this};
    Inject<KitFiles> _files{this};
    Inject<Requester> _requester{this};

    CoreLocalData _data;
    CoreLocalData _confirmed; // what the server is known to have
    bool _isLoaded = false;
    bool _isOnServer = false; // a browser game does without one
    Task<> _sending;
};

}
