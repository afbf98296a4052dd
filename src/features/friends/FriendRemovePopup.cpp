/*
 * Asks whether to remove a friend, and removes the friend on YES. The mediator fills the popup
 * from the window's data. NO closes it at once, while YES starts Remove, which closes it only when
 * Unfriend has succeeded and otherwise leaves it open for another try.
 */
#include "features/friends/FriendRemovePopup.h"

#include "app/helpers/PlayerInfoHelper.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "features/friends/GameFriendsManager.h"
#include "ui/core/Harmless.h"
#include "ui/core/ToastManager.h"
#include "ui/widgets/SpriteManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class FriendRemoveView : public Component {
public:
    SLOT(Image, avatar);
    SLOT(Text, question);
    SLOT(Button, no);
    SLOT(Button, yes);
};

class FriendRemoveMediator : public WindowMediator<FriendRemoveView, FriendRemovePopupData> {
    void Bind() override
    {
        const FriendInfo& player = _data->Friend;
        _sprites->Show(_view->avatar, player.Avatar, PlayerInfoHelper::GetPlayerAvatar(player.UID));
        _view->question->SetText(Format(_texts->Get("FRIEND_REMOVE_CONFIRMATION"), Harmless(player.Name)));
        _view->no->CLICKED.Add(this, &FriendRemoveMediator::Close);
        _view->yes->CLICKED.Add(this, [this] { Start(Remove()); });
    }

    Routine Remove()
    {
        // With both buttons off, a second YES can't start another request while this one is under
        // way.
        SetAnswerable(false); // it is too late for a NO
        if (co_await _friends->Unfriend(_data->Friend.UID))
            co_return Close();
        // After a failure the buttons must work again, or the player could neither retry nor
        // answer NO. After a success they stay off, as the window closes.
        SetAnswerable(true);
        _toasts->Show("TRY_AGAIN_SOON");
    }

    void SetAnswerable(bool isAnswerable)
    {
        for (const Ref<Button>& answer : {_view->no, _view->yes})
            answer->SetInteractable(isAnswerable);
    }

    Inject<GameFriendsManager> _friends{this};
    Inject<LocalizationManager> _texts{this};
    Inject<SpriteManager> _sprites{this};
    Inject<ToastManager> _toasts{this};
};

void BuildFriendRemovePopup(Build& b)
{
    b.Popup([&] {
        // A first picture, which Bind replaces with the friend's own.
        b.Image("avatar", Size(170, 170), "avatar_001");
        b.Text("question", {});
        b.Answers([&] {
            b.Button("no", {}, "NO");
            b.Button("yes", {}, "YES", Theme::ButtonOf(Theme::coral));
        });
    });
}

}

void AddFriendRemovePopup(ModuleManager& modules)
{
    modules.AddWindow<FriendRemoveMediator>(BuildFriendRemovePopup);
}

}
