/*
 * Gathers the rows of all registered parts and offers them in two ways: as a panel that a tap code
 * opens, and as commands with typed values. GetCheats asks each part for its rows, and both
 * GetCommands and Run start from that list, so a command exists just as long as its row does. Run
 * finds the row by its label and hands the rest of the text to the overload of Use for its kind. A
 * new kind in the variant of Cheat needs an overload of both Use and ParametersOf, or this does
 * not compile.
 */
#include "devtools/cheats/CheatManager.h"

#include "base/Find.h"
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
    // A finger counts only in its first phase and only while it is alone on the screen, so holding
    // it down adds nothing to the code.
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
    // The place whose rows drop out: an online game leaves out Offline and an offline one Online.
    // Everywhere equals neither and stays.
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
    if (auto number = ParseNumber<int64_t>(Trim(value)))
        cheat.Set(*number);
}

static void Use(const CheatChoice& cheat, std::string_view value)
{
    // Case does not matter, and the setter gets the index of the first match. Text that matches no
    // option changes nothing.
    for (int32_t i = 0; i < std::ssize(cheat.Options); ++i) {
        if (EqualsIgnoringCase(cheat.Options[size_t(i)], Trim(value)))
            return cheat.Set(i);
    }
}

static void Use(const CheatSwitch& cheat, std::string_view value)
{
    value = Trim(value);
    // Without a value the state flips. Otherwise "on" in any case switches it on, and any other
    // word switches it off.
    cheat.Set(value.empty() ? !cheat.Get() : EqualsIgnoringCase(value, "on"));
}

static void Use(const CheatSlider& cheat, std::string_view value)
{
    if (auto number = ParseNumber<float>(Trim(value)))
        cheat.Set(std::clamp(*number, cheat.Min, cheat.Max));
}

static void Use(const CheatTexts& cheat, std::string_view value)
{
    // The first space divides the texts: "level 12 b" gives "level" and "12 b". Without a space
    // the first takes everything and the second is empty.
    size_t end = std::min(value.find(' '), value.size());
    cheat.Set(std::string(value.substr(0, end)), std::string(Trim(value.substr(end))));
}

// --- What the console tells of them

using Parameters = std::vector<ParametrSummary>;

static Parameters ParametersOf(const CheatButton&)
{
    return {};
}

static Parameters ParametersOf(const CheatNumber&)
{
    return {{"number", "a whole number"}};
}

static Parameters ParametersOf(const CheatChoice& cheat)
{
    return {{"choice", fmt::to_string(fmt::join(cheat.Options, ", "))}};
}

static Parameters ParametersOf(const CheatSwitch&)
{
    return {{"state", "on, off, or nothing to change it"}};
}

static Parameters ParametersOf(const CheatSlider& cheat)
{
    return {{"value", fmt::format("{:g} to {:g}", cheat.Min, cheat.Max)}};
}

static Parameters ParametersOf(const CheatTexts& cheat)
{
    return {{cheat.Hints[0], "a word"}, {cheat.Hints[1], "a text"}};
}

struct TabFacts {
    CheatCategory Tab;
    int32_t AccessLevel; // 0 only looks, 1 also changes what the player has, and 2 what services know
    const char* Description;
};
// GetCommands looks up the tab of each cheat here, so a new category needs its own row.
constexpr TabFacts tabs[] = {
    {CheatCategory::Common, 1, "changes the player or the game"},
    {CheatCategory::TargetCells, 1, "chooses where the dice lead, from APPLY on"},
    {CheatCategory::Logs, 0, "chooses what the log tells, from SAVE on"},
    {CheatCategory::Boosters, 1, "gives a booster"},
    {CheatCategory::Packs, 1, "gives a pack of cards"},
    {CheatCategory::Segmentation, 2, "tells filters another value"},
    {CheatCategory::Tourneys, 2, "changes the races"},
    {CheatCategory::Vibration, 0, "lets the phone vibrate"},
    {CheatCategory::Windows, 0, "opens a window"},
    {CheatCategory::Services, 2, "asks the services"},
    {CheatCategory::CameraConfig, 0, "moves the camera of the board"},
};

std::vector<CommandSummary> CheatManager::GetCommands() const
{
    std::vector<CommandSummary> commands;
    for (const Cheat& cheat : GetCheats()) {
        const TabFacts& facts = RowOf(tabs, cheat.Tab, &TabFacts::Tab);
        commands.push_back({.Name = cheat.Label,
            .Description = facts.Description,
            .AccessLevel = facts.AccessLevel,
            .Parameters = std::visit([](const auto& kind) { return ParametersOf(kind); }, cheat.Kind)});
    }
    return commands;
}

// A name has to end where the text ends or before a space, so "Filter 1" does not match "filter 12
// x". An empty name matches nothing.
static bool BeginsWithWords(std::string_view text, std::string_view words)
{
    return !words.empty() && StartsWithIgnoringCase(text, words) &&
           (text.size() == words.size() || text[words.size()] == ' ');
}

void CheatManager::Run(std::string_view command) const
{
    if (command.starts_with('/'))
        command.remove_prefix(1);
    std::vector<Cheat> cheats = GetCheats();
    std::erase_if(cheats, [=](const Cheat& cheat) { return !BeginsWithWords(command, cheat.Label); });
    if (cheats.empty())
        return Log::Warning(LogChannel::Log, "The panel has no row for {}", command);
    // The longest name counts, because one name may begin with another.
    const Cheat& meant =
        *std::ranges::max_element(cheats, {}, [](const Cheat& cheat) { return cheat.Label.size(); });
    // Skips the name and the space behind it: "set money 500" with the label "Set money" starts at
    // 10 and leaves "500". With nothing behind the name the start is cut to 9, the size of the
    // text, and the value is empty.
    std::string_view value = command.substr(std::min(meant.Label.size() + 1, command.size()));
    std::visit([=](const auto& kind) { Use(kind, value); }, meant.Kind);
}

}
