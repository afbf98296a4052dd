#pragma once

#include "engine/assets/Build.h"
#include "sdk/overlay/Window.h"
#include "sdk/support/SupportPictures.h"

namespace ZandorraSDK {

// A picture that can be pressed. It owns a share of it.
class PictureView : public Component, public ClickHandler {
public:
    SLOT(RawImage, image); // as large as fits

    Event<> CLICKED;

    void Show(Picture picture);
    const Picture& Shown() const { return _picture; }

    void OnPointerClick(PointerEvent& event) override;
    void OnDisable() override { _picture = nullptr; } // a window that is opened again shows others

private:
    Picture _picture;
};

// One picture at a time, side by side.
class PicturePages : public Component {
public:
    SLOT(PageScroll, pages);
    SLOT(Row, dots); // for each of more than one
    TEMPLATE(Image, dot);
    TEMPLATE(PictureView, picture);

    Event<> CLICKED;

    void Show(const std::vector<Picture>& pictures);
    void OnCreate() override { pages->SELECTED.Add(this, &PicturePages::MarkDot); }

private:
    void MarkDot(int32_t page);
};

void BuildPicturePages(Build& b);

// Shows pictures over the whole screen, until it is tapped.
class PictureWindow : public Window {
public:
    static constexpr WindowType type = WindowType::Service;

    SLOT(PicturePages, pictures);
    SLOT(Button, close);

    void Show(const std::vector<Picture>& shown);

    void OnCreate() override;
    void OnEscape() override { Close(); }
};

void BuildPictureWindow(Build& b);

}
