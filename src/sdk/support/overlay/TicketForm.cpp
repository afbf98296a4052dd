/*
 * Lets the player write a support ticket: a kind, a message, pictures, a name and an address for
 * the answer. What is typed, picked or chosen goes straight into the shared draft of `_tickets`,
 * and ShowDraft copies the draft back into the window on entry and whenever DRAFT_CHANGED comes.
 * Send checks the draft; SendNow hands it to the server and, after success, moves on to the list
 * of tickets. The window makes room for the notice and keeps the edited field in view.
 */
#include "engine/assets/Views.h"
#include "engine/ui/Fitters.h"
#include "sdk/overlay/EmailInputField.h"
#include "sdk/support/overlay/MessageInput.h"
#include "sdk/support/overlay/SupportState.h"
#include "sdk/support/overlay/SupportWays.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

constexpr float footer = 200, notice = 60; // the lines below the page: the button and a mistake, if any

class TicketFormWindow : public Window {
public:
    SLOT(ScrollView, page);
    SLOTS(Button, types, 5); // in the order of `TicketType`, without the first
    SLOT(InputField, message);
    SLOT(PictureStrip, pictures);
    SLOT(Button, addPicture);
    SLOT(InputField, name);
    SLOT(EmailInputField, email);
    SLOT(Text, mistake);
    SLOT(Button, send);

    // Says below the page what must be mended. Without words the page has that room, too.
    void ShowMistake(std::string_view words)
    {
        mistake->SetText(words);
        // The lower edge of the page rises from 200 to 260 while there are words, so that the
        // notice doesn't cover the last fields.
        RectOf(*page)->SetOffsetMin({0, words.empty() ? footer : footer + notice});
    }

    // When the keyboard on the screen appears, the player still sees the text.
    void OnLateUpdate() override
    {
        Ref<LayoutRect> seen = RectOf(*page);
        // The new height is stored before the comparison, so one shrinking scrolls once and the
        // player may scroll freely afterwards. In the first frame the old height is 0, which
        // doesn't count as shrinking. The notice shrinks the page, too.
        if (std::exchange(_height, seen->Height()) <= seen->Height())
            return;
        for (const Ref<InputField>& field :
            {Ref<InputField>(message), Ref<InputField>(name), Ref<InputField>(email)}) {
            // How far the field's lower edge lies beneath that of the page: with the page's at
            // -450 and the field's at -520 it is 70, and the content moves up by 70. Zero or less
            // means that nothing is hidden below.
            float below = seen->GetRect().y - seen->ToLocal(RectOf(*field)->WorldCorners()[0]).y;
            if (field->IsEditing() && below > 0)
                page->content->SetAnchoredPosition(page->content->AnchoredPosition() + Vec2(0, below));
        }
    }

private:
    float _height = 0;
};

// What the player writes stays in the draft until the server has it.
class TicketFormState : public SupportState {
public:
    // Once the ticket is sent, the list of the player's tickets follows.
    TicketFormState(Overlay::Way previous, Overlay::Way list, String questionId)
        : SupportState(std::move(previous)),
          _list(std::move(list)),
          _questionId(std::move(questionId))
    {}

private:
    void OnEnterState() override
    {
        _window = OpenPage<TicketFormWindow>("TicketFormWindow", TextOf("Support.TicketForm.Title"));
        _window->name->isAllowed = [](char32_t letter) { return !IsSymbol(letter); };
        Follow(_window->message, _tickets->Draft().text);
        Follow(_window->name, _tickets->Draft().name);
        Follow(_window->email, _tickets->Draft().email);
        // Button 0 stands for TicketType(1), because the first value, Unknown, has no button.
        // ShowType counts the same way.
        for (int32_t i = 0; i < _window->types.Count(); ++i)
            _window->types[i]->CLICKED.Add(this, [this, type = TicketType(i + 1)] { Choose(type); });
        _window->addPicture->CLICKED.Add(this, [this] {
            Wait(PickPicture([this](PickedPicture picture) {
                _tickets->Draft().pictures.push_back(std::move(picture));
                ShowPictures();
            }));
        });
        _window->pictures->REMOVED.Add(this, [this](int32_t picture) {
            // The index belongs to the list as the strip last showed it, so ShowPictures must
            // follow every change of that list.
            _tickets->Draft().pictures.erase(_tickets->Draft().pictures.begin() + picture);
            ShowPictures();
        });
        _window->send->CLICKED.Add(this, [this] { Send(); });
        _window->page->SetPosition({0, 1});
        _tickets->DRAFT_CHANGED.Add(this, &TicketFormState::ShowDraft);
        ShowDraft();
    }

    void ShowDraft()
    {
        _window->message->SetSilently(_tickets->Draft().text);
        _window->name->SetSilently(_tickets->Draft().name);
        _window->email->SetSilently(_tickets->Draft().email);
        _window->ShowMistake({});
        ShowType();
        ShowPictures();
    }

    // Keeps arrows, pictographs and the like out of the name: U+2764 lies between 0x2190 and
    // 0x2bff and is refused, U+1F600 is above 0xffff, while é (0xE9) passes. Rare letters above
    // 0xffff are refused as well.
    static bool IsSymbol(char32_t letter)
    {
        return letter > 0xffff || (letter >= 0x2190 && letter < 0x2c00) || letter == U'©' || letter == U'®';
    }

    // The handler keeps a reference to `text`, not a copy. The draft may be changed in place, but
    // its strings must live as long as this state listens to the field.
    void Follow(const Ref<InputField>& field, std::string& text)
    {
        field->CHANGED.Add(this, [this, &text](const std::string& typed) {
            text = typed;
            _window->ShowMistake({});
        });
    }

    void Choose(TicketType type)
    {
        _tickets->Draft().type = _tickets->Draft().type == type ? TicketType::Unknown : type;
        ShowType();
    }
    void ShowType()
    {
        for (int32_t i = 0; i < _window->types.Count(); ++i) {
            bool isChosen = _tickets->Draft().type == TicketType(i + 1);
            _window->types[i]->targetGraphic->SetColor(isChosen ? Theme::azure : Colors::white);
            _window->types[i]->Object()->FindBelow<Text>()->SetColor(isChosen ? Colors::white : Theme::ink);
        }
    }

    void ShowPictures()
    {
        _window->pictures->Show(_tickets->Draft().pictures);
        SetActive(_window->addPicture, std::ssize(_tickets->Draft().pictures) < PictureStrip::maxPictures);
    }

    // A message that is being sent finds its way without this page.
    void GoBack() override { Leave(); }

    void Send()
    {
        bool hasMessage = !_tickets->Draft().text.empty();
        // The address may be left out, but one that was begun must be valid. If the message is
        // missing too, that is the mistake the player is told.
        bool isReachable = _tickets->Draft().email.empty() || _window->email->IsTextValid();
        if (hasMessage && isReachable)
            return Wait(SendNow());
        _window->ShowMistake(
            TextOf(hasMessage ? "Support.TicketForm.WrongEmail" : "Support.TicketForm.NoMessage"));
    }
    Routine SendNow()
    {
        do {
            if ((co_await Ask(_tickets->Create(_questionId))).IsError())
                co_return;
        } while (!_tickets->Draft().text.empty()); // an earlier ticket was still on its way
        _overlay->Transition(_list);
    }

    Overlay::Way _list;
    String _questionId;
    Ref<TicketFormWindow> _window;
};

void BuildTicketForm(Build& b)
{
    auto page = b.Scroll("page", Stretch(0, 0, 0, footer), [&] {
        b.Grid("topics", Size(940, 224), Vec2(297, 100), [&] {
             for (TicketType type : EnumValues<TicketType>()) {
                 // The five buttons share the name "types" and fill the slots in the order they
                 // are built, so this must stay the order of the enumeration, on which `i + 1`
                 // relies.
                 if (type != TicketType::Unknown)
                     b.Button("types", Size(300, 100), Theme::paperButton, [&] {
                         b.Caption(
                             "caption", Fill(), Theme::counterSize, "#Support.TicketForm." + NameOf(type));
                     });
             }
         })->SetChildAlignment(Alignment::UpperCenter);
        KeepPlaceholder(*BuildMessageInput(b, Size(940, 240), 700, "#Support.TicketForm.Message"));
        b.Box("pictures", Size(940, 160), [&] { BuildPictureStrip(b); });
        b.Button("addPicture", Size(940, 110), "#Support.AddPicture", Theme::paperButton);
        KeepPlaceholder(*b.Input("name", Size(940, 120), "#Support.TicketForm.Name"));
        KeepPlaceholder(*b.Input("email", Size(940, 120), "#Support.TicketForm.Email"));
    });
    page->content->Object()->Get<Column>()->SetPadding({.top = 50, .bottom = 50});
    b.Text("mistake", Bottom(footer).Sized(900, notice))->SetColor(Theme::coral);
    b.Button("send", Bottom(Theme::margin).Sized(700, 140), "#Support.Send", Theme::yesButton);
}

}

Overlay::Way TicketForm(Overlay::Way previous, String questionId)
{
    // `previous` is used twice here, so it is copied and not moved. After sending, the list thus
    // leads back to the page from which the form was opened.
    return Overlay::To<TicketFormState>(previous, TicketList(previous), std::move(questionId));
}

Overlay::Way TicketFormOfList(Overlay::Way list)
{
    return Overlay::To<TicketFormState>(list, list, String());
}

void AddTicketForm(Views& views)
{
    views.Add<TicketFormWindow>("SupportTicketFormWindow", BuildTicketForm);
}

}
