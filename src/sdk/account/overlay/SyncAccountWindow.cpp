/*
 * Fills a yes-or-no popup with the address, name and progress of another account. Show only sets
 * the contents, so it is called before Ask, as AskToSync does.
 */
#include "sdk/account/overlay/SyncAccountWindow.h"

#include "base/Text.h"
#include "engine/assets/Build.h"

namespace ZandorraSDK {

using namespace Placement;

void SyncAccountWindow::Show(const SyncAccountData& data, std::string_view question)
{
    SetActive(switchIcon, !data.isUpgrade);
    SetActive(upgradeIcon, data.isUpgrade);
    message->SetText(Replace(question, "[email]", data.email));
    userName->SetText(data.progress.userName);
    SetActive(userName, !data.progress.userName.empty());

    const auto& properties = data.progress.properties;
    for (int32_t i = 0; i < progress.Count(); ++i) {
        SetActive(progress[i], i < properties.Count());
        if (i < properties.Count())
            progress[i]->SetText(fmt::format("{}: {}", properties[i].localizedName, properties[i].value));
    }
}

void BuildSyncAccountWindow(Build& b)
{
    b.Popup([&] {
        b.Image("switchIcon", Size(170, 170), "account_registered");
        b.Image("upgradeIcon", Size(170, 170), "account_mail").Hidden();
        b.Caption("title", Size(740, 80), Theme::buttonSize, "#SyncAccountWindow.Title");
        b.Text("message", {}, Theme::textSize);
        b.Caption("userName", Size(740, 60));
        // Has to match the number of progress slots that the class declares.
        b.Repeat(4, [&] { b.Caption("progress", Size(740, 50), Theme::textSize); });
        b.Row("answers", {}, [&] {
            b.Button("no", {}, "#Common.Cancel");
            b.Button("yes", {}, "#Common.Continue", Theme::yesButton);
        });
    });
}

}
