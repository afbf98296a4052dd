/*
 * Logs the exception being handled, with the handler's owner, so it has to be called from within a
 * catch block.
 */
#include "framework/events/OneListener.h"

#include "base/TypeName.h"
#include "framework/log/Log.h"

namespace ZandorraSDK {

void LogListenerError(const std::type_info& owner)
{
    Log::Error(LogChannel::SafeOneListener, "event handler of {}: {}", ShortTypeName(owner),
        DescribeError(std::current_exception()));
}

}
