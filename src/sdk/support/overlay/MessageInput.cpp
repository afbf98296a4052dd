/*
 * Shows the pictures attached to a message and builds the field in which it is written. The strip
 * only shows the list it is given and reports a tap by the picture's index; it removes nothing
 * itself. The field grows with its text, and KeepPlaceholder can afterwards set a small copy of
 * the placeholder above the words.
 */
#include "sdk/support/overlay/MessageInput.h"

#include "engine/assets/Furniture.h"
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
        // The index belongs to the list last shown, so the strip has to be shown again after a
        // removal. Otherwise, with the first of three gone, a tap on the last would still report
        // 2.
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

Part<InputField> BuildMessageInput(
    Build& b, const Place& place, float maxHeight, std::string_view placeholder)
{
    auto input = b.Input("message", place, placeholder);
    input->hasLines = true;
    // The typed words and the placeholder get the same font and margins, so that one starts where
    // the other stood. The size is fixed because the field grows instead.
    for (const Ref<Text>& text : input.Object()->FindAllBelow<Text>()) {
        text->EditFormat().font = &Font::Sentence();
        text->EditFormat().size = Theme::textSize;
        text->EditFormat().isFitted = false;
        text->EditFormat().alignment = {0, 1};
        Stretch(24, 28, 24, 28).ApplyTo(*RectOf(*text));
    }
    // The height follows the text within two bounds. With a place 200 high and a maxHeight of 500,
    // a text that needs 120 gets 200 and one that needs 700 gets 500.
    input.With<LayoutElement>([&](LayoutElement& element) { element.SetMinimum(Axis::Y, place.size.y); });
    input.With<SizeFitter>([&](SizeFitter& fitter) {
        fitter.SetFit(Axis::Y, SizeFitter::Fit::Preferred);
        fitter.SetMaximum(Axis::Y, maxHeight);
    });
    return input;
}

void KeepPlaceholder(InputField& input)
{
    constexpr float height = 38, gap = 10;
    Ref<Text> words = input.placeholder->Object()->Get<Text>();
    Ref<SceneObject> part = SceneObject::Create("reminder", input.Object());
    // Spans the field's width less 48, which is the margin of 24 on both sides that the text has
    // too.
    Place{.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 1}}
        .Moved(0, -gap)
        .Sized(-48, height)
        .ApplyTo(*part->Add<LayoutRect>());
    Ref<Text> reminder = part->Add<Text>();
    FurnishCaption(*reminder, Theme::smallSize);
    reminder->EditFormat().alignment = {words->Format().alignment.x, 0.5f};
    reminder->SetColor(Theme::softInk);
    // The words are copied once, so the placeholder must have them by now.
    reminder->SetText(words->GetText());
    input.reminder = reminder;

    Ref<LayoutRect> label = RectOf(*input.label);
    // Moves the top of the typed text down by 38 and 10, so it starts 48 below the field's edge
    // and clear of the reminder.
    label->SetOffsetMax({label->OffsetMax().x, -height - gap});
}

}
