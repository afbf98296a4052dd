#pragma once

#include "shared/Protocol.h"

namespace Shared {

// The name by which the push channel tells a message's kind: "DicesUpdate" for DicesUpdateNotifyMessage.
template <std::derived_from<BaseNotifyMessage> Message> consteval std::string_view NotifyType()
{
    std::string_view name = ShortName<Message>();
    return name.substr(0, name.rfind("NotifyMessage"));
}

}
