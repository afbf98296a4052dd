/*
 * Shows the lines of Log, or the typed commands, as one filtered list, and writes the whole log to
 * files. ShowAnew forgets what is listed and sets _next back to _first; OnUpdate then reads on
 * from there, and Take counts each line and decides whether its number joins _shown. The list asks
 * ShowLine for a row when it needs one, so only numbers are kept here and the text is fetched from
 * Log again. On the command tab _shown holds indices into _commands instead. Typed and form-made
 * commands both pass through Send, which lists them before raising COMMAND.
 */
#include "devtools/console/ConsoleWindow.h"

#include "base/Text.h"
#include "base/Utf8.h"
#include "engine/assets/Build.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/ui/Fitters.h"
#include "engine/ui/SafeArea.h"
#include "framework/application/Version.h"
#include "ui/core/Harmless.h"

namespace Game {

using namespace Placement;

namespace {

struct ConsoleTab {
    const char* Name;
    std::optional<LineKind> Kind; // none: what was typed
    Color Ink = Colors::white;
};
// The order is that of the tabs on the screen, so the chosen index of kinds picks an entry here.
// The entry without a kind marks the command tab.
const ConsoleTab tabs[] = {{"Log", LineKind::Log}, {"Warning", LineKind::Warning, Theme::amber},
    {"Error", LineKind::Error, Theme::coral}, {"Exception", LineKind::Exception, Theme::coral},
    {"Command", {}}};

// Returns the line as text without tags from outside. Only the name of the channel has tags of our own.
std::string TextOf(const LogData& line)
{
    std::string channel(NameOf(*line.Channel));
    std::string text = Replace(Log::GetLog(line), "<b>[" + channel + "]</b>", "[" + channel + "]");
    std::vector<std::string> rows;
    for (const std::string& row : Split(text, "\n"))
        rows.push_back(Harmless(row));
    return fmt::to_string(fmt::join(rows, "\n"));
}

std::string Shorten(const std::string& text)
{
    // The limit counts UTF-16 units and is turned into a byte offset for the string. The mark is
    // added after Harmless has run in TextOf, so its bold tags stay.
    size_t end = ByteAtUtf16Index(text, 2048);
    return end == text.size() ? text : text.substr(0, end) + "<b>[...]</b>";
}

}

void ConsoleWindow::OnCreate()
{
    list->spacing = 6;
    kinds->CHOSEN.Add(this, [this](int32_t) { ShowAnew(); });
    filter->CHANGED.Add(this, [this](const std::string& word) {
        _word = ToLower(word);
        commands->SetWord(_word);
        ShowAnew();
    });
    updates->SetSilently(true);
    updates->CHANGED.Add(this, [this](bool) { ShowAnew(); });
    command->SUBMITTED.Add(this, [this](const std::string& text) {
        std::string typed = text; // a copy, because the field is emptied
        command->SetSilently("");
        Send(typed);
    });
    commands->form->SENT.Add(this, [this](const std::string& text) {
        ShowForms(false); // the log tells what comes of it
        Send(text);
    });
    list->ROW_NEEDED.Add(this, &ConsoleWindow::ShowLine);
    forms->CLICKED.Add(this, [this] { ShowForms(log->Object()->IsActive()); });
    figures->CLICKED.Add(this, [this] { SetActive(metrics, !metrics->Object()->IsActive()); });
    narrow->CLICKED.Add(this, &ConsoleWindow::Narrow);
    clear->CLICKED.Add(this, [this] {
        // Nothing is erased from Log: with 120 lines counted, _first becomes 120 and the list
        // starts there, while a saved file still gets the earlier lines that the ring holds.
        _first = Log::CountLogs();
        _commands.clear();
        ShowAnew();
    });
    save->CLICKED.Add(this, [this] {
        SaveTo(Files::PersistentPath());
        Log::Info(LogChannel::Log, "[Console] Saving Log to: {}", file->GetText());
    });
    SetActive(desktop, Files::FolderExists(Files::DesktopPath())); // a phone has none
    desktop->CLICKED.Add(this, [this] { SaveTo(Files::DesktopPath()); });
    report->CLICKED.Add(this, &ConsoleWindow::SendLogToService);
    close->CLICKED.Add(this, &ConsoleWindow::Close);
}

// Makes the console narrow, so that the game is seen beside it, or wide again.
void ConsoleWindow::Narrow()
{
    constexpr float room = 450;
    Ref<LayoutRect> place = RectOf(*panel);
    // The left edge changes between two values: from 0 it goes to 450 - 0 = 450, and from there to
    // 450 - 450 = 0.
    place->SetOffsetMin({room - place->OffsetMin().x, 0});
}

void ConsoleWindow::ShowExceptions()
{
    ShowForms(false);
    auto isWanted = [](const ConsoleTab& tab) { return tab.Kind == LineKind::Exception; };
    kinds->Choose(int32_t(std::ranges::find_if(tabs, isWanted) - tabs));
    ShowAnew();
}

void ConsoleWindow::ShowAnew()
{
    _next = _first;
    // Lines below _news are listed even with updates off. With _first at 100 and 250 lines
    // counted, 100 to 249 are read again, and those from 250 on are listed only if the switch is
    // on when they are read.
    _news = Log::CountLogs();
    _counts.clear();
    _shown.clear();
    for (int32_t i = 0; ShowsCommands() && i < std::ssize(_commands); ++i) {
        if (HasWord(_commands[size_t(i)]))
            _shown.push_back(i);
    }
    list->RebuildContent(int32_t(_shown.size()));
    ShowCounts();
}

void ConsoleWindow::Send(const std::string& text)
{
    if (text.empty())
        return;
    AddCommands({text});
    COMMAND.Invoke(text);
}

void ConsoleWindow::AddCommands(const std::vector<std::string>& commands)
{
    _commands.insert(_commands.end(), commands.begin(), commands.end());
    ShowAnew();
}

bool ConsoleWindow::ShowsCommands() const
{
    return !tabs[kinds->Chosen()].Kind;
}

bool ConsoleWindow::HasWord(const std::string& text) const
{
    return _word.empty() || ToLower(text).find(_word) != std::string::npos;
}

void ConsoleWindow::ShowCounts()
{
    for (size_t i = 0; i < std::size(tabs); ++i) {
        // The figure for a kind of log line takes in those that the word hides, since Take counts
        // before it filters. Commands are counted in full, too.
        int32_t count = tabs[i].Kind ? _counts[*tabs[i].Kind] : int32_t(_commands.size());
        kinds->toggles[i]->Object()->FindBelow<Text>()->SetText(fmt::format("{} {}", tabs[i].Name, count));
    }
}

void ConsoleWindow::OnUpdate()
{
    // A closed console reads nothing, but _next stays where it is, so the lines are caught up with
    // after it opens.
    if (!IsOpen() || _next >= Log::CountLogs())
        return;
    // Asked before new lines are added, since they would move the end away. A reader who has
    // scrolled up or is dragging the list is left in place.
    bool isAtEnd = _shown.empty() || list->Position().y < 0.01f;
    bool isOther = false;
    while (_next < Log::CountLogs())
        isOther |= Take(_next++);
    // Records that the ring has dropped come back without a channel and, being the oldest, are at
    // the front. On the command tab the numbers are indices into _commands, so they must not be
    // looked up in Log.
    while (!ShowsCommands() && !_shown.empty() && !Log::Record(_shown.front()).Channel) {
        _shown.pop_front(); // newer ones have taken its place
        isOther = true;
    }
    ShowCounts();
    if (!isOther)
        return;
    auto count = int32_t(_shown.size());
    list->RefreshContent(count);
    if (isAtEnd && count > 0 && !list->IsDragged())
        list->GoToListItem(count - 1, ListAnchor::End);
}

// Counts the line, then answers whether it was added to _shown. Lines that are gone, or whose
// channel IsChannelContains turns down, are not even counted. On the command tab Kind is empty and
// equals no LogType, so lines are counted there but not added.
bool ConsoleWindow::Take(int32_t number)
{
    LogData line = Log::Record(number);
    if (!line.Channel || !Log::IsChannelContains(*line.Channel))
        return false;
    ++_counts[line.LogType];
    bool isWanted = line.LogType == tabs[kinds->Chosen()].Kind && (number < _news || updates->IsOn()) &&
                    HasWord(Log::GetLog(line));
    if (isWanted)
        _shown.push_back(number);
    return isWanted;
}

void ConsoleWindow::ShowLine(int32_t index)
{
    Ref<Text> row = list->Take(line);
    row->SetColor(tabs[kinds->Chosen()].Ink);
    if (ShowsCommands())
        return row->SetText(Harmless(_commands[size_t(_shown[index])]));
    LogData data = Log::Record(_shown[index]);
    // The ring may have dropped the record since its number was listed; the row is then left
    // blank.
    row->SetText(data.Channel ? Shorten(TextOf(data)) : "");
}

void ConsoleWindow::ShowForms(bool areShown)
{
    SetActive(commands, areShown);
    SetActive(log, !areShown);
}

// --- Files

std::string GetAllLogs()
{
    const DeviceFacts& device = Device::Facts();
    std::string text = fmt::format("Device: {} {}\n{}\n\nv {}\n", device.type, device.model,
        DateTime::Now().ToString("dd/MM/yyyy  HH:mm"), GetVersion());
    // Starts at 0 and not at _first, so clearing the console takes nothing from the file.
    for (int32_t number = 0; number < Log::CountLogs(); ++number) {
        LogData line = Log::Record(number);
        if (!line.Channel)
            continue;
        for (const ConsoleTab& tab : tabs) {
            if (tab.Kind == line.LogType && line.LogType != LineKind::Log)
                text += fmt::format("\n{}:\n", tab.Name);
        }
        text += Log::GetLog(line) + "\n";
    }
    return text;
}

void ConsoleWindow::SaveTo(const std::string& folder)
{
    std::string path = fmt::format("{}/{} {} {}.txt", folder, Device::Facts().system, GetVersion(),
        DateTime::Now().ToString("yyyy_M_d H_m_s"));
    Files::Write(path, GetAllLogs());
    file->SetText(path);
}

void ConsoleWindow::SendLogToService()
{
    std::string name = DateTime::Now().ToString("dd-MM-yy_HH-mm-ss") + ".txt";
    Files::Write(Files::PersistentPath() + "/" + name, GetAllLogs());
    file->SetText(name);
}

// --- How it looks

static void BuildFigures(Build& b)
{
    constexpr float width = FpsCounter::width, lineHeight = FpsCounter::lineHeight;
    auto line = [&](const char* name, float top, float lines = 1) {
        b.Text(name, Top(top).Sized(width - 30, lines * lineHeight), 24)->EditFormat().alignment = {0, 1};
    };
    b.Panel("metrics", Corner(Edge::Left, Edge::Top, 10, 200).Sized(width, 2 * lineHeight + 20),
         {.color = Theme::navy.WithAlpha(0.85f), .corners = 16},
         [&] {
             line("fps", 25);
             line("memory", 10, 5);
             b.Box("details", Top(0).Sized(width, 10 * lineHeight), [&] {
                 float top = 10;
                 for (const char* name : {"FpsText", "MomentalFpsText", "AverageFpsText", "MinMaxFpsText",
                          "MemoryText", "TimeText"}) {
                     line(name, top);
                     top += lineHeight;
                 }
                 // Six single lines and these four make up the ten that FpsCounter::ShowPage
                 // reckons for page 2.
                 line("BadFramesText", top, 4);
             });
         })
        .Hidden();
}

static void BuildConsole(Build& b)
{
    constexpr int32_t aboveEverything = 2000;
    b.Root()->GetOrAdd<Toucher>();
    b.Root()->Get<Canvas>()->order = aboveEverything;
    b.Root()->Get<Canvas>()->overridesOrder = true;

    b.Panel("panel", Fill(), {.color = Theme::navy.WithAlpha(0.96f)}, [&] {
         b.Box("safe", Fill(), [&] {
              std::vector<std::string> names;
              for (const ConsoleTab& tab : tabs)
                  names.emplace_back(tab.Name);
              // The lowest 460 are kept for what is built further down: buttons from 20 to 130 and
              // from 145 to 255, the file name from 270 to 340, and the command field from 350 to
              // 450.
              b.Box("log", Stretch(0, 20, 0, 460), [&] {
                  b.Tabs("kinds", Across(Top(), 110), names);
                  b.Text("updates' name", Across(Top(130), 100, 0.7f, 0.87f), 26)->SetText("New lines");
                  b.Toggle("updates", Corner(Edge::Right, Edge::Top, 20, 130).Sized(100, 100));
                  b.Scroll("list", Stretch(20, 250, 20, 0));
              });
              BuildConsoleCommands(b, Stretch(0, 20, 0, 460));
              b.Input("filter", Across(Top(150), 100, 0, 0.7f), "Word");
              b.Input("command", Across(Bottom(350), 100), "Command, or help");
              auto line = b.Sleeping<Text>("line", Across(Centre(), 40));
              // The height of 40 is only a start; the fitter lets a row grow with text of several
              // lines.
              line.With<SizeFitter>(
                  [](SizeFitter& fitter) { fitter.SetFit(Axis::Y, SizeFitter::Fit::Preferred); });
              line->EditFormat() = {.size = 26, .alignment = {0, 1}};
              b.Text("file", Across(Bottom(270), 70), 24);
              auto buttons = [&](float bottom, std::initializer_list<const char*> names) {
                  auto count = float(names.size());
                  for (float column = 0; const char* name : names) {
                      b.Button(name, Across(Bottom(bottom), 110, column / count, (column + 1) / count),
                          ToUpper(name));
                      ++column;
                  }
              };
              buttons(145, {"forms", "figures", "menus", "narrow"});
              buttons(20, {"clear", "save", "desktop", "report", "close"});
          }).With<SafeArea>();
     }).Hidden();
    // Built beside the panel and not within it, so hiding the panel leaves the figures on the
    // screen.
    BuildFigures(b);
}

void AddConsole(Views& views)
{
    views.Add<ConsoleWindow>(BuildConsole);
}

}
