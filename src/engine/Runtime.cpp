#include "engine/Runtime.h"

#include "base/LooksRandom.h"
#include "base/Time.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Bundles.h"
#include "engine/assets/Texture.h"
#include "engine/assets/Views.h"
#include "engine/motion/MotionLoop.h"
#include "engine/net/WebRequest.h"
#include "engine/platform/App.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Haptics.h"
#include "engine/platform/Input.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Screen.h"
#include "engine/platform/SoundDevice.h"
#include "engine/render/Display.h"
#include "engine/scene/SceneLoop.h"
#include "engine/scene/Scenes.h"
#include "engine/services/ResetServices.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/LayoutLoop.h"
#include "engine/ui/TextContent.h"

#include <chrono>
#include <ctime>
#include <random>
#include <thread>

namespace Engine {

static Runtime* current = nullptr;

Runtime& Runtime::Current()
{
    if (!current)
        throw std::logic_error("the engine is not running");
    return *current;
}

Runtime::Services::Services(const RuntimeOptions& options)
{
    Files::SetRoot(options.root);
    Bundles::Open();
    Screen::Inject(options.width, options.height);
    LooksRandom::Seed(options.seed ? options.seed : std::random_device()());
    if (options.window.empty()) // headless games find the same network on every machine
        Device::InjectReachability(Reachability::LocalNetwork);
    else
        App::GetCulture() = Culture::OfDevice();

    App::PAUSE.Add(this, [](bool isPaused) { SceneLoop::Get().Pause(isPaused); });
    App::FOCUS.Add(this, [](bool hasFocus) { SceneLoop::Get().Focus(hasFocus); });
    App::QUIT.Add(this, [] { SceneLoop::Get().Quit(); });
    App::LOW_MEMORY.Add(this, [] { Texture::UnloadUnused(1); });
}

Runtime::Services::~Services()
{
    MotionLoop::Get().Clear(); // now that no task waits for a tween any more
    TextContent::Reset();
    ResetServices();
    Web::Stop();
    SoundDevice::Close();
    Haptics::Reset();
    Views::Get().Clear();
    Assets::Reset();
    Bundles::Reset();
    Preferences::Save();
    Preferences::Reset();
    App::Reset();
    Device::Reset();
    Input::Reset();
    Screen::Reset();
    Files::SetRoot("");
}

// While a computer sleeps, only one of these two clocks goes on.
static DateTime GetStart()
{
    return DateTime::UtcNow() - TimeSpan::FromSeconds(Time::RealSinceStart());
}

Runtime::Runtime(RuntimeOptions options) : _services(options), _loop({.manual = options.manual})
{
    _display = std::make_unique<Display>(options.window);
    _start = GetStart();
    current = this;
}

Runtime::~Runtime()
{
    App::InjectQuit();
    SceneLoop::Get().Clear();
    Scenes::Reset();
    Canvas::SetSortingLayers({});
    Preferences::Save(); // saved here, because the workers may take their time and a phone loses patience
    current = nullptr;
}

void Runtime::Run(const std::function<void()>& beforeEach)
{
    while (!App::IsQuitting()) {
        beforeEach();
        StepInTime();
    }
    App::InjectPause(true); // whoever closes the game leaves it as one who minimizes it
    _loop.RunEndOfFrame();
}

void Runtime::BringToFront()
{
    _display->BringToFront();
}

void Runtime::StepInTime()
{
    using Seconds = std::chrono::duration<double>;
    constexpr Seconds glance(1 / 15.); // how soon a player who comes back is noticed
    auto start = std::chrono::steady_clock::now();
    std::clock_t startedWork = std::clock();
    Step();

    Seconds frame(1. / std::clamp(App::Pace().framesPerSecond, 1, 1000));
    if (App::HasFocus())
        return std::this_thread::sleep_until(start + frame);

    // Nobody tells whether another window covers this one. So it takes no more than a 20th of a core, as long
    // as a frame is drawn within a tenth of a second.
    Seconds work(double(std::clock() - startedWork) / CLOCKS_PER_SEC);
    auto next = start + std::max(frame, std::clamp(20 * work, glance, Seconds(2)));
    for (auto now = start; now < next && !App::HasFocus() && !App::IsQuitting();
        now = std::chrono::steady_clock::now()) {
        std::this_thread::sleep_until(std::min(next, now + glance));
        _display->PassEventsOn();
    }
}

Texture Runtime::TakePicture()
{
    return _display->TakePicture();
}

void Runtime::NoticeSleep()
{
    DateTime start = GetStart();
    TimeSpan slept = start - std::exchange(_start, start);
    if (slept >= TimeSpan::FromSeconds(1) && !App::IsPaused())
        App::SLEPT.Invoke(slept);
}

// The order of a frame is decided here and nowhere else. What begins in one frame moves from the next one on.
void Runtime::Step(float seconds)
{
    auto& scene = SceneLoop::Get();

    NoticeSleep();
    _display->PassEventsOn();
    if (App::IsPaused()) {
        _loop.RunEndOfFrame(); // runs what the handlers of the pause have begun
        _loop.Sleep(seconds);
        return Preferences::Save(); // a phone may end a sleeping program without a word
    }

    _loop.AdvanceClocks(seconds);
    Input::BeginFrame();
    EventSystem::Update();

    AssetLoad::FinishDue();
    _loop.RunPosted();
    scene.RunUpdates();
    _loop.RunWaits();
    MotionLoop::Get().Run();

    scene.RunLateUpdates();
    _loop.RunAfterLate();
    AFTER_LATE.Invoke();
    scene.RemoveDestroyed();
    LayoutLoop::Get().Run();
    TextContent::UpdateAll();
    _display->ShowFrame();
    if (Time::Frame() % 1000 == 0)
        Texture::UnloadUnused(300);

    _loop.RunEndOfFrame();
    END_OF_FRAME.Invoke();
    scene.RemoveDestroyed();
    Preferences::Save();
}

}
