#include "engine/Program.h"

#include "base/Text.h"
#include "engine/Runtime.h"
#include "engine/assets/Texture.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "engine/platform/Input.h"
#include "engine/render/Window.h"

namespace Engine {

// Two or three whole numbers with these signs between them.
static std::optional<std::array<int32_t, 3>> ReadNumbers(std::string_view text, std::string_view signs)
{
    std::array<int32_t, 3> numbers{};
    for (size_t i = 0; i <= signs.size(); ++i) {
        size_t end = i < signs.size() ? text.find(signs[i]) : text.size();
        auto number = end == text.npos ? std::nullopt : ParseNumber<int32_t>(text.substr(0, end));
        if (!number || *number < 0)
            return {};
        numbers[i] = *number;
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return numbers;
}

std::optional<ProgramOptions> ProgramOptions::Read(std::span<const char* const> arguments)
{
    ProgramOptions options;
    bool needsHeadless = false;
    for (size_t i = 0; i < arguments.size(); ++i) {
        std::string_view name = arguments[i];
        if (name == "--headless") {
            options.isHeadless = true;
            continue;
        }
        if (name == "--help") {
            options.wantsHelp = true;
            continue;
        }
        if (!name.starts_with("-")) {
            options.link = name;
            continue;
        }
        if (++i == arguments.size())
            return {};

        std::string_view value = arguments[i];
        needsHeadless |= name != "--data" && name != "--settings";
        if (name == "--data") {
            options.data = value;
        } else if (name == "--settings") {
            options.settings = value;
        } else if (name == "--png") {
            options.picture = value;
        } else if (auto size = ReadNumbers(value, "x"); name == "--size" && size) {
            options.width = (*size)[0];
            options.height = (*size)[1];
        } else if (auto frames = ReadNumbers(value, ""); name == "--frames" && frames) {
            options.frames = (*frames)[0];
        } else if (auto tap = ReadNumbers(value, ",@"); name == "--tap" && tap) {
            options.taps.push_back({{(*tap)[0], (*tap)[1]}, (*tap)[2]});
        } else {
            return {};
        }
    }
    if ((needsHeadless && !options.isHeadless) || options.width == 0 || options.height == 0)
        return {};
    if (!options.picture.empty() && options.frames == 0)
        options.frames = 60;
    return options;
}

static void PlayHeadless(Runtime& runtime, const ProgramOptions& options)
{
    constexpr int32_t finger = 0;
    for (int32_t frame = 1; !App::IsQuitting() && (options.frames == 0 || frame <= options.frames); ++frame) {
        for (const ProgramOptions::Tap& tap : options.taps) {
            if (tap.frame != frame)
                continue;
            Input::InjectTouch(finger, TouchPhase::Began, tap.place);
            Input::InjectTouch(finger, TouchPhase::Ended, tap.place);
        }
        if (options.settings.empty())
            runtime.Step(1 / 60.f);
        else
            runtime.StepInTime();
    }
    if (!options.picture.empty())
        Files::Write(options.picture, runtime.TakePicture().EncodePng());
}

int RunProgram(
    int count, const char* const* arguments, const std::string& title, const std::function<void()>& start)
{
    auto options = ProgramOptions::Read(std::span(arguments, count).subspan(1));
    if (!options) {
        fmt::print(stderr, "{}", ProgramOptions::usage);
        return 2;
    }
    if (options->wantsHelp) {
        fmt::print("{}", ProgramOptions::usage);
        return 0;
    }
    try {
        Files::SetRoot(options->data);
        Files::RootLock lock;
        if (lock.IsTaken()) {
            constexpr const char* message = "The game is running already.";
            fmt::print(stderr, "{}\n", message);
            if (!options->isHeadless)
                Window::Tell(title, message);
            return 1;
        }
        Runtime runtime({.manual = options->isHeadless && options->settings.empty(),
            .root = options->data,
            .width = options->width,
            .height = options->height,
            .window = options->isHeadless ? "" : title});
        if (std::string folder = Files::PersistentPath(); !Files::IsWritable(folder))
            Console::Error(
                fmt::format("nothing can be saved in '{}'; the game plays on from memory", folder));
        App::SettingsFile() = options->settings;
        if (!options->link.empty())
            App::ActivateLink(options->link);
        start();
        if (options->isHeadless)
            PlayHeadless(runtime, *options);
        else
            runtime.Run();
        return App::ExitCode();
    } catch (const std::exception& error) {
        fmt::print(stderr, "{} ends: {}\n", title, error.what());
        return 1;
    }
}

}
