#include "devtools/cheats/CheatManager.h"

#include "base/Text.h"
#include "devtools/cheats/CheatPanel.h"
#include "devtools/cheats/Cheats.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "framework/application/TimerManager.h"
#include "framework/log/Log.h"
#include "server/RpcManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

void CheatManager::Initialize()
{
    Manager::Initialize();
    _timer->TICK.Add(this, &CheatManager::OnTick);
}

void CheatManager::OnTick()
{
    const std::vector<Touch>& touches = Input::Touches();
    bool isTap = touches.size() == 1 && touches[0].phase == TouchPhase::Began;
    if (isTap && _code.Hear(touches[0].position, Screen::Area().Size() / 2.f) &&
        !_windows->IsOpened(CheatPanelData::Id()))
        _windows->Open(CheatPanelData::Id());
}

void CheatManager::Close()
{
    _windows->Close(CheatPanelData::Id());
}

std::vector<Cheat> CheatManager::GetCheats() const
{
    std::vector<Cheat> cheats;
    CheatPlace elsewhere = _rpc->Settings.Online ? CheatPlace::Offline : CheatPlace::Online;
    for (Cheats* part : Parts)
        std::ranges::copy_if(part->GetRows(), std::back_inserter(cheats),
            [=](const Cheat& cheat) { return cheat.Place != elsewhere; });
    return cheats;
}

// --- Each kind with a value that somebody has typed

static void Use(const CheatButton& cheat, std::string_view)
{
    cheat.Do();
}

static void Use(const CheatNumber& cheat, std::string_view value)
{
    if (auto number = ParseNumber<int64_t>(value))
        cheat.Set(*number);
}

static void Use(const CheatChoice& cheat, std::string_view value)
{
    for (int32_t i = 0; i < std::ssize(cheat.Options); ++i) {
        if (EqualsIgnoringCase(cheat.Options[size_t(i)], value))
            return cheat.Set(i);
    }
}

static void Use(const CheatSwitch& cheat, std::string_view value)
{
    cheat.Set(value.empty() ? !cheat.Get() : EqualsIgnoringCase(value, "on"));
}

static void Use(const CheatSlider& cheat, std::string_view value)
{
    if (auto number = ParseNumber<float>(value))
        cheat.Set(std::clamp(*number, cheat.Min, cheat.Max));
}

static void Use(const CheatTexts& cheat, std::string_view value)
{
    size_t end = std::min(value.find(' '), value.size());
    cheat.Set(std::string(value.substr(0, end)), std::string(Trim(value.substr(end))));
}

static std::string Describe(const CheatButton&)
{
    return "";
}

static std::string Describe(const CheatNumber&)
{
    return "{number}";
}

static std::string Describe(const CheatChoice& cheat)
{
    return fmt::format("{{{}}}", fmt::join(cheat.Options, " | "));
}

static std::string Describe(const CheatSwitch&)
{
    return "{on | off}";
}

static std::string Describe(const CheatSlider& cheat)
{
    return fmt::format("{{{:g} to {:g}}}", cheat.Min, cheat.Max);
}

static std::string Describe(const CheatTexts& cheat)
{
    return fmt::format("{{{}}} {{{}}}", cheat.Hints[0], cheat.Hints[1]);
}

std::vector<std::string> CheatManager::GetCommands() const
{
    std::vector<std::string> commands;
    for (const Cheat& cheat : GetCheats()) {
        std::string parameters = std::visit([](const auto& kind) { return Describe(kind); }, cheat.Kind);
        commands.push_back(cheat.Label + (parameters.empty() ? "" : " ") + parameters);
    }
    return commands;
}

static bool BeginsWithWords(std::string_view text, std::string_view words)
{
    return !words.empty() && StartsWithIgnoringCase(text, words) &&
           (text.size() == words.size() || text[words.size()] == ' ');
}

void CheatManager::Run(std::string_view command) const
{
    std::vector<Cheat> cheats = GetCheats();
    std::erase_if(cheats, [=](const Cheat& cheat) { return !BeginsWithWords(command, cheat.Label); });
    if (cheats.empty())
        return Log::Warning(LogChannel::Log, "The panel has no row for {}", command);
    // The longest name counts, because one name may begin with another.
    const Cheat& meant =
        *std::ranges::max_element(cheats, {}, [](const Cheat& cheat) { return cheat.Label.size(); });
    std::string_view value = Trim(command.substr(meant.Label.size()));
    std::visit([=](const auto& kind) { Use(kind, value); }, meant.Kind);
}

}
