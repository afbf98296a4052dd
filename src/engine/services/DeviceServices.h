#pragma once

#include "base/Event.h"
#include "engine/services/Recorder.h"

// What a phone offers beside its screen. The stand-ins agree to everything.
namespace Engine {

namespace DeviceServices {

inline constexpr const char* clipboard = "clipboard";

// The sheet from which a player sends something to friends: the subject is that of a mail, the title that of
// the sheet. The answer's text is the application that the player has chosen. Scripted by "device.share"; a
// desktop has no such sheet, so without a script the address is copied and the text is `clipboard`.
Task<ServiceAnswer> Share(std::string subject, std::string title, std::string text, std::string address);

// The store's own question for stars; a success says that it was shown. Scripted by "device.review".
Task<ServiceAnswer> AskForReview();

// Scripted by "device.isInstalled"; here nothing else is, so only a text in the answer means yes.
bool IsInstalled(const std::string& appId);

// The answer's text is the path of the picture's copy, or the reason why there is none. Scripted by
// "device.pickPicture"; without a script the player drags a file onto the window.
Task<ServiceAnswer> PickPicture(std::string title);

// Code that lives outside the program. It answers before the call returns, often by `Send` to a scene object:
// a handler plays its part. Without a handler the answer is empty.
using NativeHandler = std::function<std::string(const std::vector<std::string>& arguments)>;
std::string CallNative(const std::string& function, const std::vector<std::string>& arguments = {});
void SetNative(const std::string& function, NativeHandler handler);
bool HasNative(const std::string& function);

void Reset();

}

}
