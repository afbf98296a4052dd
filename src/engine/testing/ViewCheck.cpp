/*
 * Instantiates every registered view in turn, lets it run for 60 frames and collects what looks
 * wrong as lines of text. CheckView holds the tests for a single view; the class below supplies
 * the canvas, the camera and the view's name in front of each problem. That name is set before the
 * view is instantiated, so that what BUILT reports on the way bears it too. Thumbnails are
 * gathered during the run and put together at the end.
 */
#include "engine/testing/ViewCheck.h"

#include "engine/Runtime.h"
#include "engine/assets/Texture.h"
#include "engine/assets/Theme.h"
#include "engine/assets/Views.h"
#include "engine/platform/Files.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Transform.h"
#include "engine/testing/Reach.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"

namespace Engine {

static constexpr int32_t mostColumns = 16;
static constexpr int32_t thumbnailWidth = 180;

// Parts that a list hides may be scrolled into sight.
static bool IsHidden(const SceneObject& part)
{
    // Only the middle of the part counts, the same point that a press would use. The walk starts
    // at the parent, so a mask on the part itself doesn't hide it.
    for (auto object = part.Parent(); object; object = object->Parent()) {
        if (object->Get<Mask>() && !RectOf(*object)->ContainsScreenPoint(MiddleOf(part)))
            return true;
    }
    return false;
}

static bool IsFillOfSlider(const Graphic& graphic)
{
    // Only the very rect that the slider names as its fill is exempt; other graphics in a slider
    // are still measured.
    Ref<Slider> slider = graphic.Object()->FindAbove<Slider>();
    return slider && slider->fill == RectOf(graphic);
}

static bool IsEmptyText(const Graphic& graphic)
{
    auto* text = dynamic_cast<const Text*>(&graphic);
    return text && text->GetText().empty();
}

static Rect PlaceOnScreen(const Graphic& graphic)
{
    // The bounds start inside out, so that the first corner sets both. Going over all corners
    // gives the upright box around a turned rect: a square of 100 points turned by 45 degrees
    // yields about 141 x 141.
    Vec2 min(std::numeric_limits<float>::max()), max(std::numeric_limits<float>::lowest());
    for (const Vec3& corner : RectOf(graphic)->WorldCorners()) {
        Vec2 point = UiToScreen(corner);
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
    return Rect::Between(min, max);
}

// Pictures may lie beside a phone's screen, where a wide window shows them.
static bool CanBeSeen(const Graphic& graphic, const Rect& place)
{
    // For an image the area grows by 1.2 screen heights to the left and right: on a screen of 1080
    // x 1920 it reaches from x = -2304 to 3384. Other graphics must overlap the screen itself, and
    // above and below nothing is added for either.
    float height = Screen::Height(), beside = dynamic_cast<const Image*>(&graphic) ? 1.2f * height : 0;
    return place.Overlaps(Rect(-beside, 0, Screen::Width() + 2 * beside, height));
}

std::vector<std::string> CheckView(SceneObject& view)
{
    std::vector<std::string> problems;
    for (const Ref<Component>& component : view.FindAllBelow<Component>()) {
        for (const ViewField& field : component->Fields()) {
            // A field that holds several references is reported as soon as one of them is missing.
            if (field.Rule() != FieldRule::Optional && field.MissingCount() > 0)
                problems.push_back(fmt::format("{} of {} is empty", field.Name(), component->ToString()));
        }
    }
    for (const Ref<Component>& component : view.FindAllBelow<Component>(true)) {
        Ref<SceneObject> part = component->Object();
        // The order of these tests matters: IsHidden and ObstacleOver both ask for the middle of
        // the part, which needs a rect.
        if (!dynamic_cast<ClickHandler*>(component.Get()) || !RectOf(*part) || IsHidden(*part))
            continue;
        if (std::string obstacle = ObstacleOver(part); !obstacle.empty())
            problems.push_back(fmt::format("{} can't be pressed: a finger meets {}", part->Name(), obstacle));
    }
    for (const Ref<Graphic>& graphic : view.FindAllBelow<Graphic>(true)) {
        Rect place = PlaceOnScreen(*graphic);
        if (IsFillOfSlider(*graphic) || IsEmptyText(*graphic)) // as large as what they show
            continue;
        if (place.width <= 0 || place.height <= 0)
            problems.push_back(fmt::format("{} has no size", graphic->ToString()));
        else if (!CanBeSeen(*graphic, place))
            problems.push_back(fmt::format("{} lies beyond the screen", graphic->ToString()));
    }
    return problems;
}

namespace {

// Serves for one round over all views; CheckViews then takes the problems and pictures out of it.
// It listens to BUILT from its constructor on, before Run makes the first view, so that no report
// of that round is missed.
class ViewCheck : public Tracked {
public:
    explicit ViewCheck(Runtime& runtime) : _runtime(runtime)
    {
        Views::Get().BUILT.Add(this, &ViewCheck::OnBuilt);
    }

    void Run(bool draws)
    {
        // The touch test skips graphics without a Toucher, so without this one, buttons that rely
        // on this canvas would be reported as unreachable.
        auto canvas = SceneObject::Create("canvas")->Add<Toucher>();
        Ref<SceneObject> eye = AddCamera();
        for (const std::string& name : Views::Get().Names()) {
            _name = name;
            auto view = ViewTemplate(name).Instantiate();
            // A view without any graphic stays off the canvas, as a thing in space for the camera
            // to show.
            if (view && view->FindBelow<Graphic>())
                view->SetParent(canvas->Object());
            for (int i = 0; i < 60; ++i) // until it has opened
                _runtime.Step(1 / 60.f);
            if (view)
                std::ranges::for_each(CheckView(*view), std::bind_front(&ViewCheck::Report, this));
            // Keeps the shape of the screen: 1080 x 1920 gives 180 * 1920 / 1080 = 320.
            // ContactSheet takes the height of the first picture for all of them, so the screen
            // must keep its size during the run.
            int32_t height = thumbnailWidth * Screen::Height() / Screen::Width();
            if (draws)
                _pictures.push_back(_runtime.TakePicture().Resized(thumbnailWidth, height));
            // Destroyed at once, so that it can't cover the buttons of the next view.
            DestroyNow(view);
        }
        DestroyNow(canvas->Object());
        DestroyNow(eye);
    }

    Texture ContactSheet() const
    {
        auto count = static_cast<int32_t>(_pictures.size());
        int32_t columns = std::clamp(count, 1, mostColumns);
        // Rounds up: 20 pictures make 16 columns and (20 + 15) / 16 = 2 rows. Without pictures
        // there are 1 column and 0 rows, and the sheet is still one pixel high.
        int32_t rows = (count + columns - 1) / columns;
        int32_t height = _pictures.empty() ? 1 : _pictures.front().Height();
        Texture sheet(columns * thumbnailWidth, std::max(1, rows * height), {0, 0, 0, 255});
        for (int32_t i = 0; i < count; ++i) {
            // Skips the full rows of thumbnails above, then the thumbnails to the left. With 16
            // columns and a height of 320 the sheet is 2880 wide, and picture 17 starts at pixel 1
            // * 320 * 2880 + 1 * 180 = 921780.
            auto target = sheet.EditPixels().subspan(
                i / columns * height * sheet.Width() + i % columns * thumbnailWidth);
            for (int32_t y = 0; y < height; ++y)
                std::ranges::copy(_pictures[i].Pixels().subspan(y * thumbnailWidth, thumbnailWidth),
                    target.begin() + y * sheet.Width());
        }
        return sheet;
    }

    std::vector<std::string> problems;

private:
    // Looks down on what isn't flat.
    static Ref<SceneObject> AddCamera()
    {
        Ref<SceneObject> eye = SceneObject::Create("camera");
        eye->Add<Camera>()->background = Theme::sea;
        eye->GetTransform()->SetEulerAngles({45, 45, 0});
        eye->GetTransform()->Translate({0, 0, -25});
        return eye;
    }

    void Report(const std::string& problem) { problems.push_back(fmt::format("{}: {}", _name, problem)); }

    // Parts may have names for themselves, and fields may be left to be made. Only names that are nearly the
    // same look like a slip of the pen.
    void OnBuilt(const ViewReport& report)
    {
        for (const std::string& part : report.unwanted) {
            for (const std::string& field : report.made) {
                if (AreNearlySame(part, field))
                    Report(fmt::format("no field asks for {}; perhaps {} is meant", part, field));
            }
        }
    }

    static bool AreNearlySame(std::string a, std::string b)
    {
        // Compares sorted letters, so their order doesn't count, and keeps those that only one
        // name has. "Titel" and "Title" leave none, "Labl" and "Label" leave one, and a replaced
        // letter, as in "Icon1" and "Icon2", leaves two. A part's name of up to 3 letters never
        // matches, since two differing letters would be most of it.
        std::string difference;
        std::ranges::sort(a);
        std::ranges::sort(b);
        std::ranges::set_symmetric_difference(a, b, std::back_inserter(difference));
        return difference.size() <= 2 && a.size() > 3;
    }

    Runtime& _runtime;
    std::string _name;
    std::vector<Texture> _pictures;
};

}

std::vector<std::string> CheckViews(Runtime& runtime, const std::string& pictureFile)
{
    ViewCheck check(runtime);
    check.Run(!pictureFile.empty());
    if (!pictureFile.empty())
        Files::Write(pictureFile, check.ContactSheet().EncodePng());
    // A member of a local object isn't moved on return by itself; without the move the list would
    // be copied.
    return std::move(check.problems);
}

}
