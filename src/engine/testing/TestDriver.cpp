/*
 * Drives a running game by injecting touches and stepping frames, and reads back what it shows. In
 * each gesture a step follows every injected touch, so that the game has run a frame on one phase
 * before the next comes. Press looks up a button by name or caption, asks the touch test whether a
 * finger reaches it, and only then taps its middle. The text list and the dump read the scene as
 * it stands and step nothing.
 */
#include "engine/testing/TestDriver.h"

#include "base/Console.h"
#include "base/Numbers.h"
#include "base/Time.h"
#include "engine/Runtime.h"
#include "engine/assets/Texture.h"
#include "engine/net/WebThread.h"
#include "engine/platform/Files.h"
#include "engine/platform/Input.h"
#include "engine/render/Emoji.h"
#include "engine/scene/Property.h"
#include "engine/scene/SceneLoop.h"
#include "engine/testing/Reach.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Text.h"

namespace Engine {

// --- Time

void TestDriver::Steps(int32_t count)
{
    for (int32_t i = 0; i < count; ++i) {
        _runtime.Step(_frameSeconds);
        WebThread::WaitForAnswers();
    }
}

bool TestDriver::Until(const std::function<bool()>& condition, float maxSeconds)
{
    // The condition is tested before the first step and after each one, so one that already holds
    // costs no frame. The limit is real time, not game time: 10 seconds may cover far more or
    // fewer than 600 frames of 1/60 second.
    for (double end = Time::RealSinceStart() + maxSeconds; !condition(); Steps()) {
        if (Time::RealSinceStart() >= end)
            return false;
    }
    return true;
}

// --- Fingers

void TestDriver::Tap(Vec2 point)
{
    Input::InjectTouch(0, TouchPhase::Began, point);
    Steps();
    Input::InjectTouch(0, TouchPhase::Ended, point);
    Steps();
}

void TestDriver::TapAbout(int32_t number)
{
    // The factors scatter successive numbers: 0 gives (60, 100), 1 gives (157, 273) and 7 gives
    // (60 + 679 % 600, 100 + 1211 % 1000) = (139, 311). From 0 on, x stays within 60 to 659 and y
    // within 100 to 1099.
    Tap({60 + number * 97 % 600, 100 + number * 173 % 1000});
}

void TestDriver::Drag(Vec2 from, Vec2 to, int32_t frames)
{
    Input::InjectTouch(0, TouchPhase::Began, from);
    Steps();
    // Counts from 1 up to `frames`, so the last move lands on `to` itself; with 10 frames the
    // first one lies a tenth of the way. With 0 frames no move is sent, and nothing is divided by
    // 0.
    for (int32_t frame = 1; frame <= frames; ++frame) {
        Input::InjectTouch(0, TouchPhase::Moved, Mix(from, to, static_cast<float>(frame) / frames));
        Steps();
    }
    Input::InjectTouch(0, TouchPhase::Ended, to);
    Steps();
}

// The text as the player reads it, without tags.
static std::string ShownText(Text& text)
{
    std::string shown;
    for (const TextLayout::Character& character : text.Layout().Characters())
        shown += Emoji::TextOf(character.character);
    return shown;
}

// A button, also inside of a row that was named, or around a caption.
static Ref<SceneObject> FindPressable(const Ref<SceneObject>& target)
{
    if (!target)
        return nullptr;
    // The first enabled handler below the target wins. FindHandler is the fallback for a caption,
    // which has no handler below it.
    for (const Ref<Component>& component : target->FindAllBelow<Component>(true)) {
        if (component->IsEnabled() && dynamic_cast<ClickHandler*>(component.Get()))
            return component->Object();
    }
    return FindHandler<ClickHandler>(target);
}

// Several buttons may have the same caption. Then it is the first that a finger reaches.
static Ref<SceneObject> FindButton(std::string_view nameOrCaption)
{
    // A name wins over a caption, even if a finger can't reach the named button; Press then tells
    // what is in the way.
    if (Ref<SceneObject> named = FindPressable(FindByName(nameOrCaption)))
        return named;
    Ref<SceneObject> found;
    for (SceneObject* root : SceneRoots()) {
        for (const Ref<Text>& text : root->FindAllBelow<Text>(true)) {
            Ref<SceneObject> button =
                ShownText(*text) == nameOrCaption ? FindPressable(text->Object()) : nullptr;
            if (button && ObstacleOver(button).empty())
                return button;
            // Remembers the first match that is covered, so that Press can name the obstacle
            // instead of saying that there is no such button.
            found = found ? found : button;
        }
    }
    return found;
}

bool TestDriver::Press(std::string_view nameOrCaption)
{
    if (!EventSystem::Current()) {
        Console::Warn(fmt::format("{} can't be pressed: the scene has no EventSystem", nameOrCaption));
        return false;
    }
    Ref<SceneObject> target = FindButton(nameOrCaption);
    if (!target || !RectOf(*target)) {
        Console::Warn(fmt::format("There is no {} to press", nameOrCaption));
        return false;
    }
    if (std::string obstacle = ObstacleOver(target); !obstacle.empty()) {
        Console::Warn(fmt::format("{} can't be pressed: a finger meets {}", nameOrCaption, obstacle));
        return false;
    }
    Tap(MiddleOf(*target));
    return true;
}

// --- What there is

std::vector<std::string> TestDriver::VisibleTexts() const
{
    std::vector<std::string> texts;
    CanvasParts parts;
    for (const CanvasPart& part : parts.Collect()) {
        auto* text = dynamic_cast<Text*>(part.graphic);
        // The alpha of the groups is multiplied by the text's own, so either of them at 0 hides
        // it. Parts without a graphic drop out here too, as the cast of a null pointer gives null.
        if (text && part.alpha * text->Alpha() > 0 && !text->GetText().empty())
            texts.push_back(ShownText(*text));
    }
    return texts;
}

static std::string Describe(const PropertyValue& value)
{
    return std::visit(
        []<class Value>(const Value& value) -> std::string {
            // A reference shows only the type of what it points to, so objects that refer to each
            // other can't lead the dump in circles. Bools count as arithmetic and come out as true
            // or false.
            if constexpr (std::same_as<Value, std::string>)
                return fmt::format("\"{}\"", value);
            else if constexpr (std::same_as<Value, Ref<Tracked>>)
                return std::string(value ? ShortTypeNameOf(*value) : "none");
            else if constexpr (std::is_arithmetic_v<Value>)
                return fmt::to_string(value);
            else
                return ToString(value);
        },
        value);
}

static void Dump(const SceneObject& object, int32_t depth, std::string& text)
{
    // An empty string padded to `depth * 2` makes the indent. At depth 2 the name follows 4 spaces
    // and the components 6; child objects start at 6 as well, and the dash tells the two apart.
    text += fmt::format("{:{}}{}{}\n", "", depth * 2, object.Name(), object.IsActive() ? "" : " (inactive)");
    for (const Component* component : object.Components()) {
        text += fmt::format("{:{}}- {}", "", depth * 2 + 2, ShortTypeNameOf(*component));
        for (const Property& property : component->Properties())
            text += fmt::format(" {}={}", property.name, Describe(property.get(*component)));
        text += '\n';
    }
    for (const SceneObject* child : object.Children())
        Dump(*child, depth + 1, text);
}

void TestDriver::WritePng(const std::string& file) const
{
    Files::Write(file, _runtime.TakePicture().EncodePng());
}

std::string TestDriver::DumpTree() const
{
    std::string text;
    for (const SceneObject* root : SceneRoots())
        Dump(*root, 0, text);
    return text;
}

}
