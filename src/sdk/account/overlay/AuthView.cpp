/*
 * Offers the buttons for signing in with other services and reports the chosen one by its type.
 * The builder makes a hidden button for each login option and stores the type in it; OnCreate ties
 * the taps to CHOSEN, and Show picks and orders the buttons by those types.
 */
#include "sdk/account/overlay/AuthView.h"

#include "engine/assets/Build.h"
#include "sdk/account/overlay/LoginOptions.h"

namespace ZandorraSDK {

using namespace Placement;

void AuthView::OnCreate()
{
    for (const Ref<AuthButtonView>& button : buttons)
        button->CLICKED.Add(this, [this, button] { CHOSEN.Invoke(button->serviceType); });
}

void AuthView::Show(const std::vector<std::string>& serviceTypes)
{
    // Hidden first, so that a button from an earlier call does not stay when its type is no longer
    // in the list.
    for (const Ref<AuthButtonView>& button : buttons)
        SetActive(button, false);
    for (const std::string& type : serviceTypes) {
        Ref<AuthButtonView> button = Find(type);
        if (!button)
            continue;
        SetActive(button, true);
        // Each button shown goes behind the ones before it, which yields the order of the list.
        // With the buttons A, B, C and the types C, A the children end up as B, C, A, and B is
        // hidden.
        button->Object()->SetSiblingIndex(buttons.Count()); // last
    }
    SetActive(privacyPolicy, !serviceTypes.empty());
}

Ref<AuthButtonView> AuthView::Find(std::string_view serviceType) const
{
    auto found =
        std::ranges::find(buttons, serviceType, [](const auto& button) { return button->serviceType; });
    return found == buttons.end() ? nullptr : *found;
}

void BuildAuthView(Build& b)
{
    b.Column("list", {}, [&] {
        for (const LoginOption& option : loginOptions) {
            // The buttons share one name, by which the slot list of AuthView gathers them.
            auto button = b.Button("buttons", Size(700, 130), Theme::ButtonOf(option.color),
                [&] { BuildLoadingCaption(b, option.name); });
            button.Hidden().Object()->Get<AuthButtonView>()->serviceType = option.type;
        }
    });
    b.Text("privacyPolicy", Size(700, 50), Theme::smallSize, "#AuthView.PrivacyPolicy");
}

}
