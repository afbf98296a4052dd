#pragma once

#include "engine/platform/Input.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/EventSystem.h"
#include "sdk/account/AccountTest.h"

namespace ZandorraSDK {

// Goes through the game's own overlays by touches and keys. What a finger can't do ends the test.
class PlayerTest : public AccountTest {
protected:
    void SetUp() override
    {
        overlay = nullptr; // the game's own overlay is used instead of `TestOverlay`
        SceneObject::Create("events")->Add<EventSystem>();
    }

    // Any text with these words.
    bool Sees(const std::string& words)
    {
        return std::ranges::any_of(player.VisibleTexts(),
            [&](const std::string& text) { return text.find(words) != std::string::npos; });
    }
    void WaitFor(const std::string& words)
    try {
        StepUntil([&] { return Sees(words); }, frameSeconds);
        player.Steps(8); // until it stands still
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format(
            "{}: '{}' among {}", error.what(), words, testing::PrintToString(player.VisibleTexts())));
    }
    void Press(const std::string& what)
    {
        if (!player.Press(what))
            throw std::runtime_error(what + " can't be pressed");
        player.Steps(8);
    }
    void PressBackKey()
    {
        Input::InjectKey(Key::Escape, true);
        Input::InjectKey(Key::Escape, false);
        player.Steps(8);
    }
    void Type(const std::string& field, const std::string& text)
    {
        Press(field);
        Input::InjectText(text);
        player.Steps(2);
    }

    static constexpr float frameSeconds = 0.05f;
    TestDriver player{runtime, frameSeconds};
};

}
