/*
 * Holds what the lobby's menus offer, beginning with the entries of every game. Each Add keeps its
 * list sorted by Place, so readers can take it as it is, whatever the order of installation.
 */
#include "game/lobby/LobbyMenus.h"

#include "ui/windows/WindowId.h"

namespace Game {

LobbyMenus::LobbyMenus()
{
    Add(LobbyMenuButton{.Place = 20,
        .Picture = "icon_build",
        .Caption = "LOBBY_CITY",
        .Click = "LobbyCity",
        .News = BubbleNotificationType::CityUpgrade,
        .Link = UILinkKey::GameMenu_CityButton});
    Add(LobbyMenuEntry{10, "icon_shop", "MENU_SHOP", WindowId::ShopWindow});
    Add(LobbyMenuEntry{20, "icon_experience", "MENU_LEVEL", WindowId::ExperienceProgressWindow});
    Add(LobbyMenuEntry{50, "icon_map", "MENU_MAP", WindowId::MapWindow});
    Add(LobbyMenuEntry{70, "icon_skin", "MENU_SKINS", WindowId::SkinCollectionWindow});
    Add(LobbyMenuEntry{90, "icon_settings", "MENU_SETTINGS", WindowId::SettingsPopup});
}

template <class Item> static void Insert(std::vector<Item>& items, Item item)
{
    // Equals keep the order in which they were added: with 10, 20, 50, a second 20 goes to index
    // 2, behind the first.
    auto place = std::ranges::upper_bound(items, item.Place, {}, &Item::Place);
    items.insert(place, std::move(item));
}

void LobbyMenus::Add(LobbyMenuButton button)
{
    Insert(_buttons, std::move(button));
}

void LobbyMenus::Add(LobbyMenuEntry entry)
{
    Insert(_entries, std::move(entry));
}

}
