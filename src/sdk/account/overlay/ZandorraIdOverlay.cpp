#include "sdk/account/overlay/ZandorraIdOverlay.h"

#include "base/Text.h"
#include "engine/assets/Views.h"
#include "engine/platform/Screen.h"
#include "sdk/account/overlay/HeaderWindow.h"
#include "sdk/account/overlay/Popup.h"

namespace ZandorraSDK {

void ZandorraIdOverlay::Initialize()
{
    Overlay::Initialize();
    Views& views = Views::Get();
    views.Add<CanvasWindow>("AccountCanvas", BuildCanvas);
    views.Add<CanvasWindow>("AccountCanvas Portrait", BuildPortraitCanvas);
    views.Add<HeaderWindow>("AccountHeader", BuildHeader);
    views.Add<Popup>("AccountErrorWindow", BuildErrorWindow);
    views.Add<Popup>("AccountNoConnection", BuildNoConnectionWindow);
    views.Add<Popup>("AccountWarningWindow", BuildWarningWindow);
}

bool ZandorraIdOverlay::ShouldLoginScreenBeSplitted(int32_t buttonCount)
{
    if (buttonCount < 1 || buttonCount > 2)
        return true;
    float width = Screen::Width(), height = Screen::Height();
    constexpr float uprightLimits[] = {0.47f, 0.32f}, wideLimits[] = {1.25f, 1.125f};
    return width / height > (width < height ? uprightLimits : wideLimits)[buttonCount - 1];
}

Task<> ZandorraIdOverlay::ShowError(ErrorData error)
{
    auto window = Get<Popup>("ErrorWindow");
    window->title->SetText(TextOf("ErrorWindow.Title", error.Code));
    window->message->SetText(
        error.Code ? TextOf("ErrorWindow.Description", error.Code) : std::string(error.Message));
    co_await window->Ask();
}

Task<bool> ZandorraIdOverlay::AskToRetry(bool isCancelable)
{
    auto window = Get<Popup>("NoConnection");
    SetActive(window->no, isCancelable);
    return window->Ask();
}

Task<bool> ZandorraIdOverlay::AskToContinue(std::string message)
{
    auto window = Get<Popup>("WarningWindow");
    window->message->SetText(message);
    return window->Ask();
}

std::string ZandorraIdOverlay::TextOf(std::string_view key, int32_t errorCode) const
{
    std::string known = fmt::format("{}.ErrorCode{}", key, errorCode);
    if (_texts->HasKey(known))
        return _texts->GetText(known);
    return Replace(_texts->GetText(fmt::format("{}.Unknown", key)), "{0}", std::to_string(errorCode));
}

}
