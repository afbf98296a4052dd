#include "sdk/account/overlay/HeaderWindow.h"

#include "base/Format.h"
#include "engine/assets/Build.h"

namespace ZandorraSDK {

using namespace Placement;

void HeaderWindow::ShowUid(int64_t number)
{
    uid->SetText(Format("UID {0}", number));
}

void HeaderWindow::HideUid()
{
    uid->SetText("");
    SetActive(uid, false);
    SetActive(title, true);
}

void HeaderWindow::ToggleUid()
{
    if (uid->GetText().empty())
        return;
    bool wasShown = uid->Object()->IsActive();
    SetActive(uid, !wasShown);
    SetActive(title, wasShown);
}

void HeaderWindow::EnableBack(bool isEnabled)
{
    back->SetInteractable(isEnabled);
    back->Object()->GetOrAdd<CanvasGroup>()->SetAlpha(isEnabled ? 1 : 0.3f);
}

void BuildHeader(Build& b, HeaderWindow& view)
{
    constexpr float hidden = 400; // under notches
    b.Panel("bar", Stretch(-hidden, -hidden, -hidden, 0), {.color = Theme::azure, .shadow = 8}, [&] {
        b.Box("room", Stretch(hidden, hidden, hidden, 0), [&] {
            auto logo = b.Box("logo", Stretch(170, 0, 170, 0), [&] {
                b.Caption("title", Centre(0, 26).Sized(700, 70), Theme::buttonSize, "#Header.Title");
                b.Caption("uid", Centre(0, 26).Sized(700, 70), Theme::buttonSize).Hidden();
                b.Caption("email", Centre(0, -38).Sized(700, 50), 38);
            });
            logo.Click(view, &HeaderWindow::ToggleUid);
            b.Button("back", Left(Theme::margin).Sized(110, 110), {.color = Theme::azure},
                [&] { b.Caption("arrow", Centre(0, 10).Sized(110, 150), 110, "‹"); });
        });
    });
}

}
