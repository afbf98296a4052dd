#include "sdk/support/overlay/PictureView.h"

#include "engine/ui/Fitters.h"

namespace ZandorraSDK {

using namespace Placement;

void PictureView::OnPointerClick(PointerEvent& event)
{
    Button::TAPPED.Invoke();
    CLICKED.Invoke();
}

void PictureView::Show(Picture picture)
{
    _picture = std::move(picture);
    image->SetTexture(_picture.get());
    auto fitter = image->Object()->GetOrAdd<AspectFitter>();
    fitter->SetMode(AspectFitter::Mode::FitInParent);
    fitter->SetRatio(float(_picture->Width()) / float(_picture->Height()));
}

void PicturePages::Show(const std::vector<Picture>& pictures)
{
    DestroyChildren(pages->content->Object());
    for (const Picture& shown : pictures) {
        Ref<PictureView> view = Clone(picture, pages->content->Object());
        RectOf(*view)->SetSize(RectOf(*pages)->Size());
        view->Show(shown);
        view->CLICKED.Add(this, [this] { CLICKED.Invoke(); });
    }
    pages->pageLabel = pageLabel;
    pages->Reset();
    SetActive(pageNumber, pictures.size() > 1);
}

void BuildPicturePages(Build& b)
{
    b.Pages("pages", Fill());
    b.Panel("pageNumber", Bottom(Theme::gap).Sized(120, 60),
        {.color = Theme::navy.WithAlpha(0.6f), .corners = 30},
        [&] { b.Caption("pageLabel", Fill(), Theme::textSize); });
    b.Sleeping<PictureView>("picture", Size(100, 100), [&] { b.Raw("image", Fill()); });
}

void PictureWindow::OnCreate()
{
    close->CLICKED.Add(this, [this] { Close(); });
    pictures->CLICKED.Add(this, [this] { Close(); });
}

void PictureWindow::Show(const std::vector<Picture>& shown)
{
    Open();
    pictures->Show(shown);
}

void BuildPictureWindow(Build& b)
{
    b.Panel("veil", Fill(), {.color = Theme::navy}, [&] {
        b.Box("pictures", Stretch(0, 180, 0, 180), [&] { BuildPicturePages(b); });
        b.Button("close", Corner(Edge::Right, Edge::Top, Theme::margin, 32).Sized(110, 110), "×",
            Theme::closeButton);
    });
}

}
