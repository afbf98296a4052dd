/*
 * Lets the player change picture and name in two windows. Both share a base that saves through
 * PlayerInfoManager; each window supplies its choice by WithChoice, which puts it into a copy of
 * the profile. In the picture window a click on an item changes just _avatar, and ShowPlayer
 * redraws from it. Nothing is saved before Save is clicked, except that a login started there
 * saves the network's profile at once. The name window keeps its choice in the input field itself.
 */
#include "game/profile/ChangeAvatarPopup.h"

#include "app/helpers/PlayerInfoHelper.h"
#include "app/kit/FeatureManager.h"
#include "base/Utf8.h"
#include "engine/assets/Build.h"
#include "game/profile/FacebookManager.h"
#include "game/profile/PlayerInfoManager.h"
#include "server/RpcManager.h"
#include "ui/core/Harmless.h"
#include "ui/core/ToastManager.h"
#include "ui/widgets/SpriteManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

// Changes the player's profile. The window closes when the service has agreed, unless the player has chosen
// something else meanwhile.
template <class TView, class TData> class ProfileMediator : public WindowMediator<TView, TData> {
protected:
    // Takes the profile by value, so that the coroutine holds its own copy while it waits. Save
    // goes off for the call and is turned on again here only after a failure, so that the player
    // can try once more.
    Task<bool> Save(PlayerInfo info)
    {
        this->_view->save->SetInteractable(false);
        bool isSaved = co_await _players->ChangeMyPlayerInfo(info);
        if (!isSaved) {
            this->_view->save->SetInteractable(true);
            _toasts->Show("TRY_AGAIN_SOON");
        }
        co_return isSaved;
    }

    Routine SaveAndClose()
    {
        PlayerInfo info = WithChoice(_players->GetChosenInfo());
        // Asks for the choice again after the wait. If the player has picked another picture
        // meanwhile, it differs from the saved one and the window stays open.
        if (co_await Save(info) && WithChoice(info) == info)
            this->Close();
    }

    virtual PlayerInfo WithChoice(PlayerInfo info) const = 0; // with what was chosen in this window

    Inject<PlayerInfoManager> _players{this};
    Inject<ToastManager> _toasts{this};
};

// --- The picture

class AvatarItemView : public Component {
public:
    SLOT(Button, button);
    SLOT(Image, picture);
};

class ChangeAvatarPopupView : public Component {
public:
    SLOT(Image, avatar);
    SLOT(Text, playerName);
    SLOT(Button, changeName);
    SLOT(LayoutRect, avatars);
    TEMPLATE(AvatarItemView, item);
    SLOT(Button, connect);
    SLOT(Button, save);
};

class ChangeAvatarPopupMediator : public ProfileMediator<ChangeAvatarPopupView, ChangeAvatarPopupData> {
    void Bind() override
    {
        _avatar = _players->GetMyPlayerInfo().Avatar;
        _players->PROFILE_CHANGED.Add(this, &ChangeAvatarPopupMediator::ShowPlayer);
        _facebook->FB_RECEIVE_PROFILE.Add(this, &ChangeAvatarPopupMediator::OnSocialProfile);
        _view->changeName->CLICKED.Add(this, [this] { _windows->Open(ChangePlayerNamePopupData{}); });
        _view->save->CLICKED.Add(this, [this] { Start(SaveAndClose()); });
        // Greyed but still clickable, so that a click can tell why it doesn't work.
        if (!_rpc->Settings.Online)
            _view->connect->targetGraphic->SetColor(Theme::grey);
        _view->connect->CLICKED.Add(this, [this] {
            if (!_rpc->Settings.Online)
                return _toasts->Show("PLAYER_WINDOW_SETTINGS_OFFLINE");
            // Lets OnSocialProfile tell a login started here from a profile that arrives for
            // another reason.
            _isConnecting = true;
            _facebook->TryLogin(FriendOperationType::TryConnectFbFromProfile);
        });
        // The items come first, since ShowPlayer draws a border round the chosen one.
        ShowAvatars();
        ShowPlayer();
    }

    PlayerInfo WithChoice(PlayerInfo info) const override
    {
        info.Avatar = _avatar;
        return info;
    }

    void ShowAvatars()
    {
        bool isSocial = _features->IsFeatureAvailable(FeatureType::FBAvatars) == FeatureStatus::Available;
        // A login without a picture doesn't count, because the picture's address serves as the
        // avatar's name.
        bool isConnected = _facebook->IsLoggedIn() && !_facebook->ImageUrl().empty();
        SetActive(_view->connect, isSocial && !isConnected);

        // Empties the list before the old items are destroyed, so that the new ones start from
        // nothing.
        for (const auto& [name, item] : std::exchange(_items, {}))
            Destroy(item->Object());
        if (isSocial && isConnected)
            AddAvatar(_facebook->ImageUrl());
        for (const std::string& name : PlayerInfoHelper::GetAvailableAvatars())
            AddAvatar(name);
    }

    void AddAvatar(const std::string& name)
    {
        Ref<AvatarItemView> item = Clone(_view->item, _view->avatars->Object());
        _sprites->Show(item->picture, name, UsualAvatar());
        // The handler gets its own copy of name, as it outlives the reference passed in.
        item->button->CLICKED.Add(this, [this, name] {
            _avatar = name;
            ShowPlayer();
        });
        _items.emplace_back(name, item);
    }

    std::string UsualAvatar() const
    {
        return PlayerInfoHelper::GetPlayerAvatar(_players->GetMyPlayerInfo().UserId);
    }

    void ShowPlayer()
    {
        const PlayerInfo& player = _players->GetMyPlayerInfo();
        _view->playerName->SetText(Harmless(player.Name));
        _sprites->Show(_view->avatar, _avatar, UsualAvatar());
        for (const auto& [name, item] : _items)
            item->button->targetGraphic->Object()->Get<Image>()->SetBorder(
                name == _avatar ? 10 : 0, Theme::leaf);
        // Compares with the profile as it is now, so going back to the current picture turns Save
        // off again.
        _view->save->SetInteractable(_avatar != player.Avatar);
    }

    // If the player has logged in from here, name and picture from the network become those of the game.
    void OnSocialProfile()
    {
        ShowAvatars();
        ShowPlayer();
        // Reads and clears the flag in one step, so that later profile events only redraw.
        if (std::exchange(_isConnecting, false))
            Start(TakeSocialProfile());
    }

    Routine TakeSocialProfile()
    {
        PlayerInfo info = _players->GetChosenInfo();
        info.Avatar = _facebook->ImageUrl();
        std::string name = _facebook->Name();
        PlayerInfoHelper::CheckName(name); // this also takes out characters that aren't allowed
        // The second check judges the cleaned name. If that still isn't valid, the name already in
        // info stays.
        if (PlayerInfoHelper::CheckName(name) == PlayerNameState::Normal)
            info.Name = name;
        _avatar = info.Avatar;
        co_await Save(info);
        // Marks the new picture and sets the button by comparing again, whatever state Save has
        // left it in.
        ShowPlayer();
    }

    std::string _avatar; // that was chosen here
    std::vector<std::pair<std::string, Ref<AvatarItemView>>> _items;
    bool _isConnecting = false;

    Inject<FacebookManager> _facebook{this};
    Inject<FeatureManager> _features{this};
    Inject<RpcManager> _rpc{this};
    Inject<SpriteManager> _sprites{this};
};

// The names given here are those of the slots in ChangeAvatarPopupView and AvatarItemView, so they
// have to change together.
void BuildChangeAvatarPopup(Build& b)
{
    b.Popup([&] {
        b.CloseButton();
        b.Panel(
            "frame", Size(260, 260), Theme::disc, [&] { b.Image("avatar", Size(190, 190), "avatar_001"); });
        b.Button("changeName", Size(620, 120), Theme::paperButton, [&] {
            b.Caption("playerName", Stretch(40, 10, 110, 16), Theme::buttonSize);
            b.Image("pencil", Right(30).Sized(60, 60), "icon_pencil");
        });
        // Four cells of 170 and three gaps of 20 make 740, and two rows with one gap make 360, so
        // eight pictures fit.
        b.Grid("avatars", Size(740, 360), {170, 170})->SetSpacing({20, 20});
        // The pattern that AddAvatar clones for each picture.
        b.Sleeping<AvatarItemView>("item", {}, [&] {
            b.Button("button", Fill(), Theme::paperButton,
                [&] { b.Image("picture", Size(120, 120), "avatar_001"); });
        });
        b.Answers([&] {
            b.Button("connect", {}, "FRIENDS_CONNECT");
            b.Button("save", {}, "SAVE", Theme::yesButton);
        });
    });
}

// --- The name

class ChangePlayerNamePopupView : public Component {
public:
    SLOT(InputField, name);
    SLOT(Button, save);
};

class ChangePlayerNamePopupMediator
    : public ProfileMediator<ChangePlayerNamePopupView, ChangePlayerNamePopupData> {
    void Bind() override
    {
        _view->name->characterLimit = 15;
        _view->name->SetSilently(_players->GetMyPlayerInfo().Name);
        _view->name->CHANGED.Add(this, &ChangePlayerNamePopupMediator::OnTyped);
        _view->name->SUBMITTED.Add(_view->save.Get(), [this](const std::string&) { _view->save->Click(); });
        // The field starts with the present name, so there is nothing to save until OnTyped finds
        // a valid and different one.
        _view->save->SetInteractable(false);
        _view->name->Activate(); // there is nothing else to do here
        _view->save->CLICKED.Add(this, [this] { Start(SaveAndClose()); });
    }

    PlayerInfo WithChoice(PlayerInfo info) const override
    {
        // Reads the field anew, so a name typed while a save runs keeps the window open.
        info.Name = _view->name->GetText();
        return info;
    }

    void OnTyped(const std::string& typed)
    {
        std::string name = typed;
        if (PlayerInfoHelper::CheckName(name) == PlayerNameState::ContainsForbiddenSymbols) {
            // CheckName has taken characters out of name, so the caret has to move back by as
            // many. If # isn't allowed, "ab#c" with the caret at 3 becomes "abc" with the caret at
            // 2. Lengths are in UTF-16 units, where an emoji can count as two.
            auto removed = int32_t(Utf16Length(typed) - Utf16Length(name));
            int32_t caret = _view->name->Caret() - removed;
            _view->name->SetSilently(name);
            _view->name->SetCaret(caret);
            _toasts->ShowError("INVALID_CHARACTER", *_view->name);
        }
        _view->save->SetInteractable(PlayerInfoHelper::CheckName(name) == PlayerNameState::Normal &&
                                     name != _players->GetMyPlayerInfo().Name);
    }
};

void BuildChangePlayerNamePopup(Build& b)
{
    b.Popup([&] {
        b.CloseButton();
        b.Caption("title", Size(740, 80), Theme::titleSize, "PLAYER_NAME_TITLE");
        b.Text("rules", {}, Theme::textSize, "PLAYER_NAME_RULES");
        b.Input("name", Size(740, 130), "PLAYER_NAME_TITLE");
        b.Answers([&] { b.Button("save", {}, "SAVE", Theme::yesButton); });
    });
}

}

void AddProfilePopups(ModuleManager& modules)
{
    modules.AddWindow<ChangeAvatarPopupMediator>(BuildChangeAvatarPopup);
    modules.AddWindow<ChangePlayerNamePopupMediator>(BuildChangePlayerNamePopup);
}

}
