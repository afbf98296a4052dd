#include "sdk/support/overlay/MessageInput.h"

#include "engine/ui/Fitters.h"

namespace ZandorraSDK {

using namespace Placement;

void PictureStrip::Show(const std::vector<PickedPicture>& pictures)
{
    DestroyChildren(tiles->Object());
    for (int32_t i = 0; i < std::ssize(pictures); ++i) {
        Ref<AttachedPictureView> view = Clone(tile, tiles->Object());
        view->Show(pictures[i].picture);
        view->name->SetText(pictures[i].name);
        view->CLICKED.Add(this, [this, i] { REMOVED.Invoke(i); });
    }
    SetActive(this, !pictures.empty());
}

void BuildPictureStrip(Build& b)
{
    b.Row("tiles", Fill())->SetChildAlignment(Alignment::MiddleCenter);
    b.Sleeping<AttachedPictureView>("tile", Size(150, 150), [&] {
        b.Box("frame", Stretch(0, 0, 0, 30), [&] { b.Raw("image", Fill()); });
        b.Text("name", Bottom().Sized(150, 30), 24);
        b.Panel("cross", Corner(Edge::Right, Edge::Top, -10, -10).Sized(50, 50), Theme::closeButton,
            [&] { b.Caption("sign", Centre(0, 4).Sized(50, 60), 50, "×"); });
    });
}

void BuildMessageInput(Build& b, const Place& place, float maxHeight, std::string_view placeholder)
{
    auto input = b.Input("message", place, placeholder);
    input->hasLines = true;
    for (const Ref<Text>& text : input.Object()->FindAllBelow<Text>()) {
        text->EditFormat().font = &Font::Sentence();
        text->EditFormat().size = Theme::textSize;
        text->EditFormat().isFitted = false;
        text->EditFormat().alignment = {0, 1};
        Stretch(24, 28, 24, 28).ApplyTo(*RectOf(*text));
    }
    input.With<LayoutElement>([&](LayoutElement& element) { element.SetMinimum(Axis::Y, place.size.y); });
    input.With<SizeFitter>([&](SizeFitter& fitter) {
        fitter.SetFit(Axis::Y, SizeFitter::Fit::Preferred);
        fitter.SetMaximum(Axis::Y, maxHeight);
    });
}

}
