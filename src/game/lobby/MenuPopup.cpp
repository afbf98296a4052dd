/*
 * Shows the player's profile above a grid of menu entries. The template gets one box for each
 * entry of LobbyMenus, and the mediator later pairs boxes and entries by index, so both must see
 * the same list in the same order. Taps go through Follow, while profile and badge events refresh
 * the open popup.
 */
#include "game/lobby/MenuPopup.h"

#include "app/helpers/PlayerInfoHelper.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "game/experience/PlayerExperienceManager.h"
#include "game/lobby/GameUIManager.h"
#include "game/lobby/LobbyMenus.h"
#include "game/profile/PlayerInfoManager.h"
#include "ui/core/Harmless.h"
#include "ui/widgets/SpriteManager.h"
#include "ui/windows/WindowId.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class MenuEntryView : public Component {
public:
    SLOT(Button, button);
    SLOT(Badge, news);
};

class MenuPopupView : public Component {
public:
    SLOT(Button, avatar);
    SLOT(Image, picture);
    SLOT(Text, playerName);
    SLOT(Text, experience);
    SLOTS(MenuEntryView, entries);
};

class MenuPopupMediator : public WindowMediator<MenuPopupView, MenuPopupData> {
    void Bind() override
    {
        _players->PROFILE_CHANGED.Add(this, &MenuPopupMediator::ShowPlayer);
        // The event only tells of later changes, so the present state is shown once by hand; the
        // badges below do the same.
        ShowPlayer();
        _view->experience->SetText(Format("👑 {0:N0}", _experience->GetExperience()));

        // Borrows the way of the entries. Its Feature stays None, as only the window is set.
        _view->avatar->CLICKED.Add(this, [this] { Follow({.Window = WindowId::ChangeAvatarPopup}); });
        // The handler keeps the index and looks the entry up at the tap, since a reference would
        // dangle if the list grew.
        for (size_t i = 0; i < _menus->Entries().size(); ++i)
            _view->entries[i]->button->CLICKED.Add(this, [this, i] { Follow(_menus->Entries()[i]); });
        // Whichever type has changed, all badges are set again.
        _badges->CHANGE_STATE.Add(this, [this](BubbleNotificationType, int32_t) { ShowNews(); });
        ShowNews();
    }

    void ShowPlayer()
    {
        const PlayerInfo& player = _players->GetMyPlayerInfo();
        _view->playerName->SetText(Harmless(player.Name));
        _sprites->Show(_view->picture, player.Avatar, PlayerInfoHelper::GetPlayerAvatar(player.UserId));
    }

    void ShowNews()
    {
        for (size_t i = 0; i < _menus->Entries().size(); ++i) {
            const LobbyMenuEntry& entry = _menus->Entries()[i];
            int32_t count = entry.News ? _badges->GetNotificationState(*entry.News) : 0;
            // With a count of 3, an entry that counts its news passes 3 and another passes -1,
            // which stands for news without a number. Zero stays zero for both.
            _view->entries[i]->news->Show(entry.CountsNews || count == 0 ? count : -1);
        }
    }

    void Follow(const LobbyMenuEntry& entry)
    {
        // The order matters: a closed feature is explained and nothing opens. The popup closes
        // only after the window has opened, so a failed attempt leaves the player in the menu.
        if (!_ui->ExplainIfClosed(entry.Feature) && _ui->Open(entry.Window))
            Close();
    }

    Inject<GameUIManager> _ui{this};
    Inject<GameBubbleNotificationManager> _badges{this};
    Inject<LobbyMenus> _menus{this};
    Inject<PlayerExperienceManager> _experience{this};
    Inject<PlayerInfoManager> _players{this};
    Inject<SpriteManager> _sprites{this};
};

void BuildMenuPopup(Build& b, const std::vector<LobbyMenuEntry>& entries)
{
    b.Popup([&] {
        b.CloseButton();
        b.Box("player", Size(740, 150), [&] {
            b.Button("avatar", Left().Sized(150, 150), Theme::paperButton,
                [&] { b.Image("picture", Size(120, 120), "avatar_001"); });
            // The texts start 30 to the right of the avatar, which is 150 wide, and end at 720 of
            // the 740.
            b.Caption("playerName", Left(180).Moved(0, 34).Sized(540, 70), Theme::buttonSize);
            b.Caption("experience", Left(180).Moved(0, -34).Sized(540, 60), Theme::counterSize);
        });
        // Three columns fill the width exactly, 3 × 230 + 2 × 25 = 740, and three rows the height,
        // 3 × 184 + 2 × 24 = 600. So nine entries fit; a tenth would need a fourth row and a
        // taller grid.
        auto grid = b.Grid("grid", Size(740, 600), {230, 184}, [&] {
            for (const LobbyMenuEntry& entry : entries) {
                // All boxes share the name of the view's slots, and their order gives the index
                // that the mediator uses.
                b.Box("entries", {}, [&] {
                    b.Button("button", Fill(), Theme::paperButton, [&] {
                        b.Image("icon", Top(16).Sized(92, 92), entry.Picture);
                        b.Caption("caption", Bottom(12).Sized(210, 46), 36, entry.Caption);
                        // Stays hidden until ShowNews sets it.
                        b.Badge("news").Hidden();
                    });
                });
            }
        });
        grid->SetSpacing({25, 24});
    });
}

}

void AddMenuPopup(ModuleManager& modules, const Ref<LobbyMenus>& menus)
{
    // The builder holds the service and not a copy of its entries, so those that features add
    // before the template is built are included.
    modules.AddWindow<MenuPopupMediator>([menus](Build& b) { BuildMenuPopup(b, menus->Entries()); });
}

}
