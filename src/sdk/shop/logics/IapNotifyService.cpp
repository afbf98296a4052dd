/*
 * Takes in progress news about offer logics from a custom UDP event, a notify container and the
 * sample shop, and brings all of it as JSON text to Process. Process reads the text and hands its
 * data to the service for the logic's type. News can be missed, so some time after each connection
 * the same services are told to update their states.
 */
#include "sdk/shop/logics/IapNotifyService.h"

#include "sdk/account/IZandorraIdService.h"
#include "sdk/notify/NotifyService.h"
#include "sdk/shop/SampleShop.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/shop/logics/OfferTaskChainService.h"
#include "sdk/shop/logics/StampsService.h"
#include "sdk/udp/UdpService.h"

namespace ZandorraSDK {

void IapNotifyService::Initialize()
{
    Manager::Initialize();
    _udp->CUSTOM_EVENT_RECEIVED.Add(this, [this](const std::string& name, const std::string& data) {
        if (name == "offers.logic.progress")
            Process(data);
    });
    _notify->GetContainer("offers.logic")->Handle(this, [this](const NotifyMessage& message) {
        // An empty type is answered with true and not processed. Another type than "progress"
        // gives false, and so does a payload that can't be read.
        return message.Type.empty() || (message.Type == "progress" && Process(message.Payload.Text()));
    });
    _notify->CONNECTED.Add(this, [this] { // what was told without a connection is lost
        constexpr double patience = 5;    // seconds: a bad connection comes and goes
        // A new connection starts the wait again: with connections at 0 and 3 seconds, the one
        // update comes at 8.
        _catchingUp.Cancel();
        _catchingUp = DelayReal(this, patience, [this] {
            _tasks->UpdateState();
            _passes->UpdateState();
            _stamps->UpdateState();
        });
    });
    _sampleShop->PROGRESSED.Add(this, [this](int64_t userId, const OfferProgressNotifyEvent& event) {
        if (userId == _account->GetAccountInternalUserId())
            Process(ToJson(event));
    });
}

// False: it can't be read.
bool IapNotifyService::Process(std::string_view text)
{
    try {
        auto event = FromJson<OfferProgressNotifyEvent>(text);
        ZandorraDebug::LogDebug("IAP",
            "OfferProgressNotifyEvent logic:{} type:{} started:{} updated:{} data:{}", event.logic,
            NameOf(event.type), event.started, event.updated, event.data.Text());
        // A type without a branch here changes nothing, yet the text counts as read and the result
        // is true.
        if (event.type == CustomLogicType::OfferTaskChain)
            _tasks->ProcessNotifyData(event.logic, event.data.As<OfferTaskChainProgressState>());
        else if (event.type == CustomLogicType::BattlePass)
            _passes->ProcessNotifyData(event.logic, event.data.As<BattlePassProgressNotifyData>());
        else if (event.type == CustomLogicType::Stamps)
            _stamps->ProcessNotifyData(event.logic, event.data.As<StampsProgressNotifyData>());
        return true;
    } catch (const JsonError& error) {
        ZandorraDebug::LogWarning("IAP", "Can't deserialize {}: {}", text, error.what());
        return false;
    }
}

}
