/*
 * Lists the commands that can be run and turns a filled-in form into the line that could have been
 * typed. Show and SetWord each change one input of List, which filters _all into _listed and has
 * the scroll rebuild its rows. A row's button hands its summary to the form, whose SENT event
 * carries the finished line out. The builders at the end lay out these parts.
 */
#include "devtools/console/ConsoleCommands.h"

#include "base/Text.h"
#include "engine/assets/Build.h"

namespace Game {

using namespace Placement;

static constexpr float fieldHeight = 100;
static constexpr float formHeight = 130 + 2 * fieldHeight; // no command has more than two parameters

void ConsoleCommandWindow::OnCreate()
{
    send->CLICKED.Add(this, [this] {
        std::vector<std::string> values;
        for (const auto& field : _fields)
            values.push_back(field->value->GetText());
        // Values are joined in the order of the fields, so a command named give with 5 and 20 is
        // sent as "/give 5 20".
        SENT.Invoke(fmt::format("/{} {}", _name, fmt::join(values, " ")));
    });
}

void ConsoleCommandWindow::Show(const CommandSummary& command)
{
    _name = command.Name;
    title->SetText("Command: " + command.Name);
    description->SetText("Description: " + command.Description);
    // Emptying _fields first makes the new ones count from 0: the first is placed at 0 and the
    // second at -100.
    for (const auto& field : std::exchange(_fields, {}))
        Destroy(field->Object());
    for (const ParametrSummary& summary : command.Parameters) {
        Ref<CommandParametrComponent> field = Clone(parameter, parameters->Object());
        RectOf(*field)->SetAnchoredPosition({0, -fieldHeight * float(_fields.size())});
        field->name->SetText(summary.Name);
        field->value->placeholder->Object()->Get<Text>()->SetText(summary.Description);
        _fields.push_back(field);
    }
    SetActive(this, true);
}

void ConsoleCommandsComponent::OnCreate()
{
    list->spacing = 10;
    levels->CHOSEN.Add(this, [this](int32_t) { List(); });
    list->ROW_NEEDED.Add(this, [this](int32_t index) {
        Ref<ConsoleCommandComponent> row = list->Take(command);
        row->name->SetText(_listed[size_t(index)].Name);
        // The summary is copied into the listener, since _listed is refilled with each change of
        // level or word.
        row->button->CLICKED.Add(this, [this, summary = _listed[size_t(index)]] { form->Show(summary); });
    });
}

void ConsoleCommandsComponent::Show(std::vector<CommandSummary> commands)
{
    _all = std::move(commands);
    List();
}

void ConsoleCommandsComponent::SetWord(const std::string& word)
{
    _word = word;
    List();
}

void ConsoleCommandsComponent::List()
{
    _listed.clear();
    std::ranges::copy_if(_all, std::back_inserter(_listed), [this](const CommandSummary& summary) {
        // The index of the level tab is the highest level listed, so tab 1 lists levels 0 and 1.
        // An empty word is found in every name.
        return summary.AccessLevel <= levels->Chosen() && ToLower(summary.Name).find(_word) != _word.npos;
    });
    list->RebuildContent(int32_t(_listed.size()));
}

// --- How it looks

Place Across(Place place, float height, float from, float to)
{
    place.anchorMin.x = from;
    place.anchorMax.x = to;
    return place.Sized(-16, height);
}

static void BuildForm(Build& b)
{
    b.Panel("form", Across(Bottom(), formHeight), {.color = Theme::ink, .corners = 16}, [&] {
         b.Caption("title", Across(Top(10), 50, 0, 0.75f), 30)->EditFormat().alignment = {0, 0.5f};
         b.Text("description", Across(Top(65), 50, 0, 0.75f), 24)->EditFormat().alignment = {0, 0.5f};
         b.Button("send", Across(Top(10), 110, 0.75f, 1), "SEND");
         b.Box("parameters", Stretch(0, 125, 0, 0));
         b.Sleeping<CommandParametrComponent>("parameter", Across(Top(), fieldHeight), [&] {
             b.Caption("name", Across(Centre(), 90, 0, 0.3f), 26)->EditFormat().alignment = {0, 0.5f};
             b.Input("value", Across(Centre(), 90, 0.3f, 1), " ");
         });
     }).Hidden();
}

void BuildConsoleCommands(Build& b, const Place& place)
{
    b.Box("commands", place, [&] {
         b.Tabs("levels", Across(Top(), 110), {"Look", "Cheat", "All"});
         // The bottom 340 is the form's height of 330 and a gap of 10. The top 240 clears the word
         // filter, which ConsoleWindow lays over this box.
         b.Scroll("list", Stretch(0, 240, 0, formHeight + 10));
         b.Sleeping<ConsoleCommandComponent>("command", Across(Centre(), 90), [&] {
             b.Button("button", Fill(), Theme::goButton,
                 [&] { b.Caption("name", Stretch(14, 8, 14, 8), Theme::textSize); });
         });
         BuildForm(b);
     }).Hidden();
}

}
