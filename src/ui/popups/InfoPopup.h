#pragma once

#include "engine/assets/Build.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

struct InfoRow {
    const char* picture;
    const char* words; // a key
};

// Builds a popup that explains something, one picture after another.
void BuildInfoPopup(
    Build& b, std::string_view title, const std::vector<InfoRow>& rows, const Color& color = Theme::azure);

// Adds a popup that does nothing but explain:
//
//     AddInfoPopup<SkinInfoPopupData>(modules, "SKINS_HOW_PLAY", {{"icon_skin", "SKINS_INFO_PICK"}});
template <class Data> class InfoPopupView : public Component {};
template <class Data> class InfoPopupMediator : public WindowMediator<InfoPopupView<Data>, Data> {
    void Bind() override { this->CloseWithOpener(); }
};
template <class Data>
void AddInfoPopup(
    ModuleManager& modules, const char* title, std::vector<InfoRow> rows, const Color& color = Theme::azure)
{
    modules.AddWindow<InfoPopupMediator<Data>>([=](Build& b) { BuildInfoPopup(b, title, rows, color); });
}

}
