/*
 * Shows a picture by itself, several as pages with dots, or such pages over the whole screen. A
 * tap is passed upwards: PictureView reports it, PicturePages repeats it as its own, and
 * PictureWindow closes on it. Pages take their size from the scroll when they are filled, so the
 * room around them has to be settled before Show.
 */
#include "sdk/support/overlay/PictureView.h"

#include "engine/ui/Fitters.h"
#include "sdk/overlay/Pages.h"

namespace ZandorraSDK {

using namespace Placement;

void PictureView::OnPointerClick(PointerEvent& event)
{
    Button::Sound();
    CLICKED.Invoke();
}

void PictureView::Show(Picture picture)
{
    _picture = std::move(picture);
    image->SetTexture(_picture.get());
    auto fitter = image->Object()->GetOrAdd<AspectFitter>();
    fitter->SetMode(AspectFitter::Mode::FitInParent);
    // The picture must not be null, as its size is read here. The ratio is width by height, so 800
    // by 400 gives 2.
    fitter->SetRatio(float(_picture->Width()) / float(_picture->Height()));
}

void PicturePages::Show(const std::vector<Picture>& pictures)
{
    DestroyChildren(pages->content->Object());
    DestroyChildren(dots->Object());
    for (const Picture& shown : pictures) {
        Clone(dot, dots->Object());
        Ref<PictureView> view = Clone(picture, pages->content->Object());
        RectOf(*view)->SetSize(RectOf(*pages)->Size());
        view->Show(shown);
        view->CLICKED.Add(this, [this] { CLICKED.Invoke(); });
    }
    pages->Reset();
    // A single picture needs no dots.
    SetActive(dots, pictures.size() > 1);
    MarkDot(0);
}

void PicturePages::MarkDot(int32_t page)
{
    auto marks = dots->Object()->FindAllBelow<Image>();
    // Dots that Show has just destroyed may still be found. Counted along, they would come before
    // the new ones and shift the marks.
    std::erase_if(marks, [](const Ref<Image>& mark) { return mark->Object()->IsDestroyed(); });
    for (int32_t i = 0; i < std::ssize(marks); ++i)
        marks[size_t(i)]->SetAlpha(i == page ? 1 : 0.4f);
}

void BuildPicturePages(Build& b)
{
    b.Pages("pages", Fill());
    b.Row("dots", Bottom(Theme::gap).Sized(900, 24))->SetChildAlignment(Alignment::MiddleCenter);
    b.Sleeping<Image>("dot", Size(24, 24))
        ->SetPlate({.color = Colors::white, .corners = Theme::round, .shadow = 4});
    b.Sleeping<PictureView>("picture", Size(100, 100), [&] { b.Raw("image", Fill()); });
}

void PictureWindow::OnCreate()
{
    close->CLICKED.Add(this, [this] { Close(); });
    pictures->CLICKED.Add(this, [this] { Close(); });
}

void PictureWindow::Show(const std::vector<Picture>& shown)
{
    // Opens before it fills the pages, since these copy the size that the scroll has at that
    // moment.
    Open();
    pictures->Show(shown);
}

void BuildPictureWindow(Build& b)
{
    b.Panel("veil", Fill(), {.color = Theme::navy}, [&] {
        b.Box("pictures", Stretch(0, 180, 0, 180), [&] { BuildPicturePages(b); });
        CloseButton(b, "close");
    });
}

}
