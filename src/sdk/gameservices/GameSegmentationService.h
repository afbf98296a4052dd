#pragma once

#include "base/Delay.h"
#include "framework/Manager.h"
#include "sdk/remoteconfigs/CheckContext.h"

namespace ZandorraSDK {

class NotifyService;
class RemoteConfigsService;

// Knows the player better than the kit does.
class IGameCheckContextService {
public:
    virtual ~IGameCheckContextService() = default;

    // Looks at the player anew. What is meant for him is found by this description until the next one.
    virtual const CheckContext& GetCheckContext() = 0;
};

// Tells for the services of the game's backend which players something is meant for.
class GameSegmentationService final : public Manager {
public:
    void SetCheckContextService(Ref<IGameCheckContextService> service) { _service = service; }

    // A filter that makes no sense is for nobody. Where the player is meant, `segments` becomes those that he
    // had to belong to.
    bool CheckFilters(const Map<String, Json>& filters, std::vector<Segment>* segments = nullptr) const;

protected:
    void Initialize() override;

private:
    const CheckContext& GetCheckContext() const;

    Inject<NotifyService> _notify{this};
    Inject<RemoteConfigsService> _configs{this};

    Ref<IGameCheckContextService> _service; // none: what the kit knows
    DelayHandle _fetch;
};

}
