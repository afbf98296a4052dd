/*
 * Answers for the phone's own services by asking Recorder, and fills in what a desktop can do
 * where no script has spoken. Calls to native code are recorded too, then go to a handler that
 * SetNative has put into one shared map, where it stays until it is replaced or Reset empties the
 * map.
 */
#include "engine/services/DeviceServices.h"

#include "engine/platform/App.h"
#include "engine/services/DeviceCard.h"

#include <map>

namespace Engine {

static std::map<std::string, DeviceServices::NativeHandler> nativeHandlers;

Task<ServiceAnswer> DeviceServices::Share(
    std::string subject, std::string title, std::string text, std::string address)
{
    // The address is copied, not moved, because the clipboard needs it after the wait.
    ServiceAnswer answer = co_await Recorder::AskLater(
        "device.share", {std::move(subject), std::move(title), std::move(text), address});
    if (!answer.isScripted) {
        App::SetClipboard(address);
        answer.text = clipboard;
    }
    co_return answer;
}

Task<ServiceAnswer> DeviceServices::AskForReview()
{
    return Recorder::AskLater("device.review");
}

bool DeviceServices::IsInstalled(const std::string& appId)
{
    return !Recorder::Ask("device.isInstalled", {appId}).text.empty();
}

Task<ServiceAnswer> DeviceServices::PickPicture(std::string title)
{
    ServiceAnswer answer = co_await Recorder::AskLater("device.pickPicture", {std::move(title)});
    if (!answer.isScripted)
        answer.text = co_await AwaitDroppedPicture();
    // A success without a path becomes a failure, whether the script gave it or the player
    // cancelled.
    if (answer.IsSuccess() && answer.text.empty())
        answer = {.kind = ServiceAnswer::Failure, .text = "no picture was picked"};
    co_return answer;
}

std::string DeviceServices::CallNative(const std::string& function, const std::vector<std::string>& arguments)
{
    // Recorded first, so that a call without a handler can be seen as well.
    Recorder::Ask("native." + function, arguments);
    auto found = nativeHandlers.find(function);
    return found == nativeHandlers.end() ? "" : found->second(arguments);
}

void DeviceServices::SetNative(const std::string& function, NativeHandler handler)
{
    nativeHandlers[function] = std::move(handler);
}

bool DeviceServices::HasNative(const std::string& function)
{
    return nativeHandlers.contains(function);
}

void DeviceServices::Reset()
{
    nativeHandlers.clear();
}

}
