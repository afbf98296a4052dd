/*
 * Reads the command line and decides from it whether this process shows a reminder, hands its link
 * to a game that runs already, or plays the game itself. The options come first, then the
 * reminder, then the lock, and only a process that gets the lock starts the engine. While the game
 * plays, the same lock brings the words of later starts, which HearOthers picks up before each
 * frame. Errors end as text on the error stream and an exit code.
 */
#include "engine/Program.h"

#include "base/Text.h"
#include "engine/Runtime.h"
#include "engine/assets/ContentFolder.h"
#include "engine/assets/Texture.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "engine/platform/Input.h"
#include "engine/services/Reminders.h"

#include <SDL_messagebox.h>

#include <unistd.h>

namespace Engine {

// Reads two or three whole numbers with these signs between them.
static std::optional<std::array<int32_t, 3>> ReadNumbers(std::string_view text, std::string_view signs)
{
    // With the signs ",@", "360,200@120" gives 360 up to the comma, 200 up to the @, and 120 from
    // what is left. Places without a number stay 0.
    std::array<int32_t, 3> numbers{};
    for (size_t i = 0; i <= signs.size(); ++i) {
        size_t end = i < signs.size() ? text.find(signs[i]) : text.size();
        auto number = end == text.npos ? std::nullopt : ParseNumber<int32_t>(text.substr(0, end));
        if (!number || *number < 0)
            return {};
        numbers[i] = *number;
        // After the last number `end` is the size of the text, and removing one character more
        // than there are would be undefined.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return numbers;
}

ProgramOptions ProgramOptions::Read(std::span<const char* const> arguments)
{
    ProgramOptions options;
    std::string_view ofHeadless; // an option that has no use without it
    for (size_t i = 0; i < arguments.size(); ++i) {
        std::string_view name = arguments[i];
        if (name == "--headless") {
            options.isHeadless = true;
            continue;
        }
        if (name == "--help" || name == "-h") {
            options.wantsHelp = true;
            continue;
        }
        if (!name.starts_with("-")) {
            options.link = name;
            continue;
        }
        // From here on each option takes the next argument as its value, even one that begins with
        // a dash.
        if (++i == arguments.size())
            throw std::invalid_argument(fmt::format("'{}' is no option, or its value is missing.", name));

        std::string_view value = arguments[i];
        // Only remembered here and checked after the loop, because '--headless' may come later on
        // the command line.
        if (name != "--data" && name != "--settings" && name != "--reminder")
            ofHeadless = name;
        if (name == "--data") {
            options.data = value;
        } else if (name == "--settings") {
            options.settings = value;
        } else if (name == "--reminder") { // only the game itself gives it
            options.reminder = value;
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
            throw std::invalid_argument(fmt::format("'{} {}' is no option.", name, value));
        }
    }
    if (!ofHeadless.empty() && !options.isHeadless)
        throw std::invalid_argument(fmt::format("'{}' needs '--headless'.", ofHeadless));
    // ReadNumbers lets 0 pass, which is fine for '--frames' but not for a screen.
    if (options.width == 0 || options.height == 0)
        throw std::invalid_argument("'--size' needs numbers above 0.");
    // With 0 frames the game would go on without end, and the picture is written only after the
    // last one.
    if (!options.picture.empty() && options.frames == 0)
        options.frames = 60;
    return options;
}

constexpr char noLink = '-'; // what begins so is an option; the data of a clicked reminder may follow

// Comes to the front, and follows the link, when the player has started the program once more.
static void HearOthers(Runtime& runtime, const Files::RootLock& lock)
{
    std::string words = lock.Hear();
    if (words.empty())
        return;
    runtime.BringToFront();
    // A link can't begin with the dash, since Read would have taken it for an option. So "-" alone
    // only brings the game to the front, and whatever follows the dash is the data of a reminder.
    if (words[0] != noLink)
        App::ActivateLink(words);
    else if (words.size() > 1)
        Notifications::Tap(words.substr(1));
}

static void PlayHeadless(Runtime& runtime, const ProgramOptions& options, const Files::RootLock& lock)
{
    constexpr int32_t finger = 0;
    // Frames count from 1, so a tap in frame 0 never happens, and one in frame 120 needs
    // '--frames' to be 0 or at least 120.
    for (int32_t frame = 1; !App::IsQuitting() && (options.frames == 0 || frame <= options.frames); ++frame) {
        HearOthers(runtime, lock);
        for (const ProgramOptions::Tap& tap : options.taps) {
            if (tap.frame != frame)
                continue;
            Input::InjectTouch(finger, TouchPhase::Began, tap.place);
            Input::InjectTouch(finger, TouchPhase::Ended, tap.place);
        }
        // RunProgram makes the clocks manual under the same condition, so here each step must move
        // them: 300 frames are 5 seconds of the game. The two conditions have to change together.
        if (options.settings.empty())
            runtime.Step(1 / 60.f);
        else
            runtime.StepInTime();
    }
    if (!options.picture.empty())
        Files::Write(options.picture, runtime.TakePicture().EncodePng());
}

// Hands the link, or the clicked reminder, to the game that runs already, which comes to the front.
static int PlayElsewhere(
    const ProgramOptions& options, const std::string& clicked, const Files::RootLock& lock)
{
    // Without a display there is no window to bring forward, so only a link is worth handing over.
    // Otherwise the exit code 1 tells the caller that nothing was played.
    bool isWanted = !options.isHeadless || !options.link.empty();
    if (isWanted)
        lock.Tell(options.link.empty() ? noLink + clicked : options.link);
    else
        fmt::print(stderr, "The game is running already.\n");
    return isWanted ? 0 : 1;
}

// Answers the data of the click that opens the game; empty without one. Whoever's folder is deleted, as after
// `tests/play`, is forgotten: he hears nothing, and no click brings his folder back.
static std::string Remind(const std::string& title, const ProgramOptions& options)
{
    if (!Files::FolderExists(options.data))
        return "";
    std::string clicked = Reminders::Show(title, options.reminder);
    return Files::FolderExists(options.data) ? clicked : "";
}

// Answers 2 for a command line it can't read, 1 for a failure, and 0 for help or a reminder that
// nobody clicked. `count` must be at least 1, because the program's own name is skipped.
int RunProgram(
    int count, const char* const* arguments, const std::string& title, const std::function<void()>& start)
{
    ProgramOptions options;
    try {
        options = ProgramOptions::Read(std::span(arguments, count).subspan(1));
    } catch (const std::invalid_argument& error) {
        fmt::print(stderr, "{}\n\n{}", error.what(), ProgramOptions::usage);
        return 2;
    }
    if (options.wantsHelp) {
        fmt::print("{}", ProgramOptions::usage);
        return 0;
    }
    // Declared outside the block, because the handler below needs to know whether there was a
    // click.
    std::string clicked;
    try {
        Files::SetRoot(options.data);
        if (!options.reminder.empty())
            clicked = Remind(title, options);
        if (!options.reminder.empty() && clicked.empty())
            return 0;
        // Taken after the reminder, so one that waits for its click doesn't hold it. Declared
        // before the runtime, so it is released only after the runtime's end has saved the
        // preferences.
        Files::RootLock lock;
        if (lock.IsTaken())
            return PlayElsewhere(options, clicked, lock);
        if (!Files::FolderExists(ContentFolder()))
            throw std::runtime_error(
                fmt::format("'{}' is missing. Please install the game again.", ContentFolder()));
        App::Build().version = PROJECT_VERSION;
        Runtime runtime({.manual = options.isHeadless && options.settings.empty(),
            .root = options.data,
            .width = options.width,
            .height = options.height,
            .window = options.isHeadless ? "" : title});
        if (std::string folder = Files::PersistentPath(); !Files::IsWritable(folder))
            Console::Error(
                fmt::format("nothing can be saved in '{}'; the game plays on from memory", folder));
        App::SettingsFile() = options.settings;
        if (!options.isHeadless)
            Notifications::ShowOnDesktop(options.settings);
        // The click and the link of this start go in before `start` is called; those of later
        // starts come through HearOthers.
        Notifications::Tap(clicked);
        if (!options.link.empty())
            App::ActivateLink(options.link);
        start();
        if (options.isHeadless)
            PlayHeadless(runtime, options, lock);
        else
            runtime.Run([&] { HearOthers(runtime, lock); });
        // Read while the runtime still lives, because its end resets App.
        return App::ExitCode();
    } catch (const std::exception& error) {
        fmt::print(stderr, "{} ends: {}\n", title, error.what());
        // A box appears only for somebody who wanted to play, not for a headless run or a reminder
        // without a click.
        bool isWanted = !options.isHeadless && (options.reminder.empty() || !clicked.empty());
        if (isWanted && !isatty(STDERR_FILENO)) // nobody reads that
            SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), error.what(), nullptr);
        return 1;
    }
}

}
