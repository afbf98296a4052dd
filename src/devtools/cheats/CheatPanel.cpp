/*
 * Shows the cheats as a window with a grid of tabs above a scrolled list of rows. Bind takes the
 * cheats from CheatManager once, makes a tab for each category that has any, and chooses the
 * first. Choose empties the list and builds the rows of one tab, and the overload of Show for the
 * kind of cheat clones the fitting template and connects its controls to the cheat's functions.
 * BuildCheatPanel lays out the templates under the same names as the members of CheatRow and
 * CheatPanelView, so a change of one needs the other.
 */
#include "devtools/cheats/CheatPanel.h"

#include "base/Format.h"
#include "base/Text.h"
#include "devtools/cheats/CheatManager.h"
#include "engine/assets/Build.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

// A row of the panel. It only has the parts that its kind of cheat needs.
class CheatRow : public Component {
public:
    OPTIONAL(Text, label);
    OPTIONAL(Button, button);
    OPTIONAL(Text, caption); // of the button
    OPTIONAL(InputField, key);
    OPTIONAL(InputField, value);
    OPTIONAL(Dropdown, options);
    OPTIONAL(Toggle, toggle);
    OPTIONAL(Slider, slider);
};

class CheatPanelView : public Component {
public:
    SLOT(Grid, tabs);
    SLOT(ScrollView, list);
    TEMPLATE(CheatRow, tab);
    TEMPLATE(CheatRow, buttonRow);
    TEMPLATE(CheatRow, numberRow);
    TEMPLATE(CheatRow, choiceRow);
    TEMPLATE(CheatRow, switchRow);
    TEMPLATE(CheatRow, sliderRow);
    TEMPLATE(CheatRow, textsRow);
};

class CheatPanelMediator : public WindowMediator<CheatPanelView, CheatPanelData> {
    void Bind() override
    {
        // These copies serve as long as the window lives, so labels that were put together in
        // GetRows stay as they are until the panel opens again.
        _all = _cheats->GetCheats();
        for (CheatCategory category : EnumValues<CheatCategory>()) {
            if (std::ranges::count(_all, category, &Cheat::Tab) > 0)
                AddTab(category);
        }
        // Needs at least one cheat. The tabs have to exist already, because Choose also colours
        // them.
        Choose(_all.front().Tab);
    }

    void AddTab(CheatCategory category)
    {
        Ref<CheatRow> tab = Clone(_view->tab, _view->tabs->Object());
        tab->caption->SetText(NameOf(category));
        tab->button->CLICKED.Add(this, [this, category] { Choose(category); });
        _tabs[category] = tab;
    }

    void Choose(CheatCategory category)
    {
        for (const auto& [other, tab] : _tabs)
            tab->button->targetGraphic->SetColor(other == category ? Theme::leaf : Theme::grey);
        // The rows are built anew at each choice of a tab, so choosing it again also reads the
        // current values through Get.
        DestroyChildren(_view->list->content->Object());
        _view->list->SetPosition({0, 1});
        for (const Cheat& cheat : _all) {
            if (cheat.Tab == category)
                std::visit([&](const auto& kind) { Show(cheat.Label, kind); }, cheat.Kind);
        }
    }

    Ref<CheatRow> AddRow(const Ref<CheatRow>& row, const std::string& label)
    {
        Ref<CheatRow> copy = Clone(row, _view->list->content->Object());
        // The templates for buttons and for two texts have no label: the first shows it on the
        // button, the second shows hints instead.
        if (copy->label)
            copy->label->SetText(label);
        return copy;
    }

    void Show(const std::string& label, const CheatButton& cheat)
    {
        Ref<CheatRow> row = AddRow(_view->buttonRow, label);
        // Kept as a function because it runs twice: now, and after each click, when Caption may
        // give another text.
        auto name = [=] { row->caption->SetText(cheat.Caption ? cheat.Caption() : label); };
        name();
        row->button->CLICKED.Add(this, [=] {
            cheat.Do();
            // The cheat may have closed the panel, as the rows from OpenRow do, and then there is
            // no caption left to change.
            if (row)
                name(); // it may say what another click will do
        });
    }

    void Show(const std::string& label, const CheatNumber& cheat)
    {
        Ref<CheatRow> row = AddRow(_view->numberRow, label);
        // Looks at one sign at a time, so "-" alone or "5-3" can still be typed. The click below
        // parses the whole text and calls Set only if that gives a number.
        row->value->isAllowed = [](char32_t sign) { return sign == '-' || (sign >= '0' && sign <= '9'); };
        if (cheat.Get)
            row->value->SetSilently(std::to_string(cheat.Get()));
        row->button->CLICKED.Add(this, [=] {
            if (auto number = ParseNumber<int64_t>(row->value->GetText()))
                cheat.Set(*number);
        });
    }

    void Show(const std::string& label, const CheatChoice& cheat)
    {
        Ref<CheatRow> row = AddRow(_view->choiceRow, label);
        for (const std::string& option : cheat.Options)
            row->options->Add(option);
        row->options->SetSilently(cheat.Get());
        // The setter gets the index of the option, which is why the options are added in the order
        // of the cheat's own list.
        row->options->CHANGED.Add(this, cheat.Set);
    }

    void Show(const std::string& label, const CheatSwitch& cheat)
    {
        Ref<CheatRow> row = AddRow(_view->switchRow, label);
        row->toggle->SetSilently(cheat.Get());
        row->toggle->CHANGED.Add(this, cheat.Set);
    }

    void Show(const std::string& label, const CheatSlider& cheat)
    {
        Ref<CheatRow> row = AddRow(_view->sliderRow, label);
        // Replaces the plain label from AddRow with one that also tells the value, such as
        // "TimeScale : 0.5". It runs once at the start and again at each move of the slider.
        auto name = [=](float value) { row->label->SetText(Format("{0} : {1:0.##}", label, value)); };
        // The range comes before the value, so that the handle is placed between the cheat's own
        // bounds.
        row->slider->SetRange(cheat.Min, cheat.Max);
        row->slider->SetSilently(cheat.Get());
        name(cheat.Get());
        row->slider->CHANGED.Add(this, [=](float value) {
            cheat.Set(value);
            name(value);
        });
    }

    void Show(const std::string& label, const CheatTexts& cheat)
    {
        Ref<CheatRow> row = AddRow(_view->textsRow, label);
        auto [key, value] = cheat.Get();
        // The hints of the cheat replace the "Field" and "Value" of the template.
        row->key->placeholder->Object()->Get<Text>()->SetText(cheat.Hints[0]);
        row->value->placeholder->Object()->Get<Text>()->SetText(cheat.Hints[1]);
        row->key->SetSilently(key);
        row->value->SetSilently(value);
        // Both texts are read at the click and handed over together, so typing alone changes
        // nothing.
        row->button->CLICKED.Add(this, [=] { cheat.Set(row->key->GetText(), row->value->GetText()); });
    }

    std::vector<Cheat> _all;
    std::map<CheatCategory, Ref<CheatRow>> _tabs;

    Inject<CheatManager> _cheats{this};
};

// --- How it looks

constexpr float width = 940, height = 120;

// The label takes 30 to 430 of the width of 940. The children keep to the right of it: the number
// field, for example, is 320 wide and ends 180 before the edge, so it spans 440 to 760 and leaves
// 780 to 930 to the button.
void BuildRow(Build& b, const char* name, const Build::Children& children)
{
    b.Sleeping<CheatRow>(name, Size(width, height), Theme::row, [&] {
        b.Caption("label", Left(30).Sized(400, 90), Theme::textSize);
        children();
    });
}

void BuildCheatPanel(Build& b)
{
    auto set = [&] { b.Button("button", Right(10).Sized(150, 100), "SET"); };
    b.Window(Size(1040, 1800), [&] {
        b.Title("Cheats");
        b.CloseButton();
        // Five cells of 172 with four gaps of 20 fill the width of 940, and two lines of 100 with
        // one gap fill the height of 220.
        b.Grid("tabs", Top(110).Sized(width, 220), {172, 100})->SetSpacing({20, 20});
        b.Scroll("list", Stretch(30, 350, 30, 30));
        b.Sleeping<CheatRow>("tab", Size(172, 100), [&] {
            b.Button("button", Fill(), Theme::goButton,
                [&] { b.Caption("caption", Stretch(14, 8, 14, 8), Theme::textSize); });
        });
        b.Sleeping<CheatRow>("buttonRow", Size(width, height), [&] {
            b.Button("button", Fill(), Theme::goButton,
                [&] { b.Caption("caption", Stretch(24, 8, 24, 8), Theme::counterSize); });
        });
        BuildRow(b, "numberRow", [&] {
            b.Input("value", Right(180).Sized(320, 100), " ");
            set();
        });
        BuildRow(b, "choiceRow", [&] { b.Dropdown("options", Right(10).Sized(490, 100)); });
        BuildRow(b, "switchRow", [&] { b.Toggle("toggle", Right(20).Sized(100, 100)); });
        BuildRow(b, "sliderRow", [&] { b.Slider("slider", Right(30).Sized(460, 80)); });
        // Has no label, so it does not go through BuildRow, and the two fields start at the left
        // edge.
        b.Sleeping<CheatRow>("textsRow", Size(width, height), Theme::row, [&] {
            b.Input("key", Left(10).Sized(370, 100), "Field");
            b.Input("value", Left(400).Sized(360, 100), "Value");
            set();
        });
    });
}

}

void AddCheatPanel(ModuleManager& modules)
{
    modules.AddWindow<CheatPanelMediator>(BuildCheatPanel);
}

}
