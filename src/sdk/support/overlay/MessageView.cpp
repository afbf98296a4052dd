/*
 * Builds and fills the messages of a conversation: a heading, a bubble with words, pictures and,
 * unless the message is the player's own, a face. Words are there at once, while pictures and the
 * photo are awaited and put in when they come. BuildMessageView leaves a sleeping template to be
 * cloned for a list, and Say, Add and ShowPhoto then fill the clone.
 */
#include "sdk/support/overlay/MessageView.h"

#include "engine/render/Emoji.h"
#include "engine/ui/Fitters.h"

namespace ZandorraSDK {

using namespace Placement;

static constexpr float frame = 14; // around pictures

Task<> MessagePicture::Show(Task<Picture> load)
{
    SetActive(picture, false);
    Picture shown = co_await load;
    SetActive(loader, false);
    SetActive(this, shown != nullptr);
    if (!shown)
        co_return;
    constexpr float widest = 420, highest = 580;
    Vec2 size(shown->Width(), shown->Height());
    // The smaller factor keeps the whole picture within 420 by 580 without distorting it; small
    // ones are enlarged. For 840 by 840 the factors are 0.5 and about 0.69, so it becomes 420 by
    // 420, and 448 by 448 with the frame of 14 on both sides.
    RectOf(*this)->SetSize(size * std::min(widest / size.x, highest / size.y) + Vec2(2 * frame));
    SetActive(picture, true);
    picture->Show(shown);
}

void MessageView::Say(std::string_view text)
{
    constexpr float widest = 660, largeSize = 150;
    SetActive(bubble, !text.empty());
    words->SetText(text);
    // The font size has to be set before the words are measured below.
    if (Emoji::Find(text))
        words->SetFontSize(largeSize);
    // First the width, then the height that the words need when wrapped at it: words 300 wide get
    // 301, words 900 wide get 660 and more lines. The spare unit keeps rounding from breaking a
    // line that just fits.
    float width = std::min(widest, words->PreferredSize(text).x + 1);
    RectOf(*words)->SetSize({width, words->PreferredSize(text, width).y});
}

Ref<PictureView> MessageView::Add(const Task<Picture>& load)
{
    Ref<MessagePicture> view = Clone(picture, pictures->Object());
    // Isn't awaited, so the caller can already listen to the returned view while the picture
    // loads. Shown() is empty until then.
    view->Show(load);
    return view->picture;
}

Task<> MessageView::ShowPhoto(Task<Picture> load)
{
    Picture shown = co_await load;
    // Without a photo the drawn face stays. Otherwise the photo covers it, as it is built after
    // the face and fills the disc.
    if (!shown)
        co_return;
    SetActive(photo, true);
    photo->Show(shown);
}

static void BuildFace(Build& b)
{
    b.Panel("disc", Corner(Edge::Left, Edge::Bottom).Sized(110, 110), Theme::disc,
         [&] {
             b.Image("face", Size(80, 80));
             b.Box("photo", Fill(), [&] { b.Raw("image", Fill()); }).Hidden();
         })
        .With<Mask>()
        .With<LayoutElement>([](LayoutElement& element) { element.SetIgnoresLayout(true); });
}

static void BuildBubble(Build& b, bool isOwn)
{
    Plate plate{.color = isOwn ? Theme::azure : Colors::white, .corners = 40, .shadow = 6};
    auto bubble = b.Panel("bubble", {}, plate, [&] {
        auto words = b.Text("words", Size(660, 60));
        words->EditFormat().alignment = {0, 1};
        // Otherwise anything in a message that looks like markup would be taken as formatting and
        // not be shown.
        words->EditFormat().hasMarkup = false;
        if (!isOwn)
            words->SetColor(Theme::ink);
    });
    bubble.With<Column>([](Column& column) { column.SetPadding({32, 32, 26, 26}); });
    bubble.With<SizeFitter>([](SizeFitter& fitter) {
        fitter.SetFit(Axis::X, SizeFitter::Fit::Preferred);
        fitter.SetFit(Axis::Y, SizeFitter::Fit::Preferred);
    });
}

void BuildMessageView(Build& b, const char* name, bool isOwn)
{
    auto rows = b.Column(name, Size(1008, 100), [&] {
        auto heading = b.Caption("heading", Size(800, 46), 38);
        heading->SetColor(Theme::softInk);
        // As a number isOwn is 1 or 0, which puts the heading right or left.
        heading->EditFormat().alignment = {isOwn, 0.5f};
        heading->EditFormat().hasMarkup = false;
        BuildBubble(b, isOwn);
        b.Column("pictures", {});
        if (!isOwn)
            BuildFace(b);
        b.Sleeping<MessagePicture>("picture", Size(440, 300), Theme::row, [&] {
            BuildLoader(b, Centre(), Theme::azure);
            b.Box("picture", Stretch(frame, frame, frame, frame), [&] { b.Raw("image", Fill()); });
        });
    });
    rows.With<SizeFitter>([](SizeFitter& fitter) { fitter.SetFit(Axis::Y, SizeFitter::Fit::Preferred); });
    rows->SetSpacing(8);
    // The 134 hold the disc of 110 and a gap of 24.
    rows->SetPadding({.left = isOwn ? 0.f : 134});
    rows->SetChildAlignment(isOwn ? Alignment::UpperRight : Alignment::UpperLeft);
    rows.Object()->Sleep();
}

}
