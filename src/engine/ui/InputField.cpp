/*
 * Edits a text on one or several lines and shows as much of it as fits the label. _text is UTF-8,
 * and _anchor, _caret and _firstShown are byte offsets into it, while the public selection counts
 * in UTF-16 units. Select and StepTo end in RefreshLabel, which chooses the shown part around the
 * caret. While editing, OnLateUpdate follows the mouse, then the keys, then the typed text, and
 * ends the editing once another object is selected or the field can't be used.
 */
#include "engine/ui/InputField.h"

#include "base/Post.h"
#include "base/Time.h"
#include "base/Utf8.h"
#include "engine/assets/Theme.h"
#include "engine/platform/App.h"
#include "engine/platform/Input.h"
#include "engine/render/Emoji.h"
#include "engine/scene/Property.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextCursor.h"

namespace Engine {

// --- The text

void InputField::SetText(std::string_view text)
{
    // An equal text raises no event, so a handler may set it again without an endless loop.
    if (text == _text)
        return;
    SetSilently(text);
    CHANGED.Invoke(_text);
}

void InputField::SetSilently(std::string_view text)
{
    _text = text;
    SetSelection(SelectionAnchor(), Caret()); // they may lie beyond the new end
    OnTextChanged();
}

void InputField::OnTextChanged()
{
    if (hasLines)
        MarkForRebuild(RectOf(*this));
}

LayoutSize InputField::WishedSize(Axis axis) const
{
    if (!hasLines || !label || axis == Axis::X)
        return {-1, -1, -1};
    Vec2 room = RectOf(*label)->Size();
    // What the field is higher than its label, such as 60 - 44 = 16, is added to the height of the
    // whole text, not of the shown part.
    float margins = RectOf(*this)->Height() - room.y;
    return {.preferred = TextLayout::Measure(_text, label->Format(), room.x).y + margins, .flexible = -1};
}

void InputField::RefreshLabel()
{
    if (!label)
        return;
    // The format comes first, since LayOut measures with it. Without markup, typed tags stay plain
    // characters.
    if (label->Format().hasMarkup || label->Format().wraps != hasLines) {
        label->EditFormat().hasMarkup = false;
        label->EditFormat().wraps = hasLines;
    }
    label->SetText(hasLines ? ChooseShownLines() : ChooseShown());
    if (placeholder)
        placeholder->SetEnabled(_text.empty());
    if (reminder)
        reminder->SetEnabled(!_text.empty());
    if (auto plate = dynamic_cast<Image*>(targetGraphic.Get()))
        plate->SetBorder(4, _isEditing ? Theme::azure : Theme::sand);
    // The label holds only the shown part, so offsets count from _firstShown. A selection from
    // byte 0 with _firstShown 5 and caret 9 is drawn from 0 to 4; without the limit the unsigned
    // difference would wrap.
    if (_cursor)
        _cursor->Show(label->Layout(), std::max(_anchor, _firstShown) - _firstShown, _caret - _firstShown);
}

Vec2 InputField::Room() const
{
    Vec4 margins = label->Margins();
    return RectOf(*label)->Size() - Vec2(margins.x + margins.z, margins.y + margins.w);
}

TextLayout InputField::LayOut() const
{
    Vec2 room = Room();
    return TextLayout(_text, label->Format(), {0, 0, room.x, room.y});
}

// Chooses as much of the text as there is room for. While nobody writes, it is the beginning.
std::string_view InputField::ChooseShown()
{
    Vec2 room = Room();
    TextLayout line = LayOut();
    const auto& characters = line.Characters();
    auto count = static_cast<int32_t>(characters.size());
    auto byteOf = [&](int32_t i) { return i < count ? characters[i].byte : _text.size(); };
    auto fits = [&](int32_t from, int32_t to) {
        return line.CursorAt(to).x - line.CursorAt(from).x <= room.x;
    };

    // Without editing both stay 0. Otherwise the former first character is kept, moved on until
    // the caret fits, and moved back while the whole rest fits. With 12 characters of width 10 in
    // a room of 50 and the caret at the end, first becomes 7.
    int32_t caret = 0, first = 0;
    while (_isEditing && byteOf(caret) < _caret)
        ++caret;
    while (first < caret && byteOf(first) < _firstShown)
        ++first;
    while (first < caret && !fits(first, caret))
        ++first;
    while (first > 0 && fits(first - 1, count))
        --first;
    int32_t end = caret;
    while (end < count && fits(first, end + 1))
        ++end;

    _firstShown = byteOf(first);
    return std::string_view(_text).substr(_firstShown, byteOf(end) - _firstShown);
}

// The same for a field with several lines.
std::string_view InputField::ChooseShownLines()
{
    Vec2 room = Room();
    TextLayout all = LayOut();
    const auto& lines = all.Lines();
    const auto& characters = all.Characters();
    auto byteOf = [&](int32_t i) { return i < std::ssize(characters) ? characters[i].byte : _text.size(); };
    auto fits = [&](size_t from, size_t to) {
        float height = 0;
        for (size_t line = from; line <= to; ++line)
            height += lines[line].Height();
        return height <= room.y + 1;
    };

    size_t caret = 0, first = 0;
    // A caret at the end of a line belongs to the next one, if there is one.
    while (_isEditing && caret + 1 < lines.size() && byteOf(lines[caret].end) <= _caret)
        ++caret;
    while (first < caret && byteOf(lines[first].first) < _firstShown)
        ++first;
    while (first < caret && !fits(first, caret))
        ++first;
    while (first > 0 && fits(first - 1, lines.size() - 1))
        --first;
    size_t last = caret;
    while (last + 1 < lines.size() && fits(first, last + 1))
        ++last;

    _firstShown = byteOf(lines[first].first);
    return std::string_view(_text).substr(_firstShown, byteOf(lines[last].end) - _firstShown);
}

// --- Caret and selection

int32_t InputField::Caret() const
{
    return static_cast<int32_t>(Utf16IndexAt(_text, _caret));
}

int32_t InputField::SelectionAnchor() const
{
    return static_cast<int32_t>(Utf16IndexAt(_text, _anchor));
}

void InputField::SetSelection(int32_t anchor, int32_t caret)
{
    Select(ByteAtUtf16Index(_text, std::max(anchor, 0)), ByteAtUtf16Index(_text, std::max(caret, 0)));
}

void InputField::MoveCaret(size_t byte)
{
    Select(byte, byte);
}

void InputField::Select(size_t anchor, size_t caret)
{
    _anchor = anchor;
    _caret = caret;
    RefreshLabel();
}

void InputField::MoveCaretToLine(int32_t way)
{
    TextLayout all = LayOut();
    const auto& characters = all.Characters();
    // Looks for what lies one cursor height above or below the caret. y grows upwards, so way 1 is
    // up; past the last character the caret goes to the end of the text.
    auto at = std::ranges::lower_bound(characters, _caret, {}, &TextLayout::Character::byte);
    Rect cursor = all.CursorAt(static_cast<int32_t>(at - characters.begin()));
    size_t reached = all.CharacterAt(cursor.Center() + Vec2(0, way * cursor.height));
    StepTo(reached < characters.size() ? characters[reached].byte : _text.size());
}

void InputField::StepTo(size_t byte)
{
    _caret = byte;
    if (!Input::IsHeld(Key::Shift))
        _anchor = byte;
    RefreshLabel();
}

static constexpr std::string_view spaces = " \n";

size_t InputField::Before(size_t byte) const
{
    // Skips spaces, then goes to the beginning of the word: from the end of "one two " to 4. Where
    // nothing is found, npos + 1 gives 0.
    if (Input::IsHeld(Key::Control)) {
        std::string_view before = std::string_view(_text).substr(0, byte);
        before = before.substr(0, before.find_last_not_of(spaces) + 1);
        return before.find_last_of(spaces) + 1;
    }
    // Characters are read from the beginning, as an emoji may join several code points and its
    // borders are found by reading forward.
    size_t before = 0;
    for (size_t next = 0; next < byte; Emoji::ReadForward(_text, next))
        before = next;
    return before;
}

size_t InputField::Behind(size_t byte) const
{
    // Goes to the end of the next word: in "one two" from 3 to 7, as npos is cut to the size.
    if (Input::IsHeld(Key::Control))
        return std::min(_text.find_first_of(spaces, _text.find_first_not_of(spaces, byte)), _text.size());
    Emoji::ReadForward(_text, byte);
    return byte;
}

// --- Editing

void InputField::OnPointerClick(PointerEvent& event)
{
    if (!IsInteractable())
        return;
    if (!label)
        return Activate();
    Activate(event.position);
    SelectClicked();
}

size_t InputField::TouchedByte(Vec2 screenPoint) const
{
    const auto& characters = label->Layout().Characters();
    size_t touched = label->Layout().CharacterAt(RectOf(*label)->ScreenToLocal(screenPoint));
    // Behind the last shown character this is the end of the shown part, not of the text.
    return _firstShown + (touched < characters.size() ? characters[touched].byte : label->GetText().size());
}

void InputField::Activate(Vec2 screenPoint)
{
    // The byte must be found before Activate moves the caret and with it the shown part.
    // _firstShown is then put back, so that the text doesn't jump under the pointer.
    size_t firstShown = _firstShown, byte = TouchedByte(screenPoint);
    Activate(); // may show the end of the text
    _firstShown = firstShown;
    MoveCaret(byte);
}

void InputField::SelectClicked()
{
    constexpr double quick = 0.5;
    double now = Time::RealSinceStart();
    // Clicks at 1.0, 1.3 and 1.6 seconds count 1, 2 and 3: caret, word, whole text.
    _clicks = now - std::exchange(_lastClick, now) < quick ? _clicks + 1 : 1;
    if (_clicks == 2)
        Select(std::string_view(_text).substr(0, _caret).find_last_of(spaces) + 1,
            std::min(_text.find_first_of(spaces, _caret), _text.size()));
    else if (_clicks > 2)
        Select(0, _text.size());
}

bool InputField::IsDraggedBy(int64_t finger) const
{
    return finger == Touch::mouse && IsInteractable() && label && label->IsActiveAndEnabled();
}

void InputField::OnBeginDrag(PointerEvent& event)
{
    // The anchor belongs where the button went down, not where the drag was noticed.
    Activate(event.pressPosition);
}

void InputField::FollowMouse()
{
    Vec2 place = RectOf(*label)->ScreenToLocal(*_dragged);
    Rect shown = RectOf(*label)->GetRect();
    bool isBefore = hasLines ? place.y > shown.Max().y : place.x < shown.Min().x;
    bool isBehind = hasLines ? place.y < shown.Min().y : place.x > shown.Max().x;
    // Beyond an edge the caret goes one step out of the shown part, which RefreshLabel then moves
    // after it. This goes on each frame, even while the mouse rests.
    size_t reached = isBefore   ? Before(_firstShown)
                     : isBehind ? Behind(_firstShown + label->GetText().size())
                                : TouchedByte(*_dragged);
    if (reached != _caret)
        Select(_anchor, reached);
}

// The caret goes to the next line that isn't seen yet. From the end of the text the list around it goes on.
void InputField::OnWheel(PointerEvent& event)
{
    size_t end = _firstShown + (label ? label->GetText().size() : 0);
    bool isUp = event.wheel > 0, isAtEnd = isUp ? _firstShown == 0 : end >= _text.size();
    if (_isEditing && hasLines && !isAtEnd)
        return MoveCaret(isUp ? Before(_firstShown) : end);
    if (Ref<SceneObject> parent = Object()->Parent()) {
        if (Ref<ScrollView> list = parent->FindAbove<ScrollView>())
            list->OnWheel(event);
    }
}

void InputField::Activate()
{
    if (Ref<EventSystem> events = EventSystem::Current())
        events->Select(Object());
    if (std::exchange(_isEditing, true))
        return;
    // The cursor must exist before MoveCaret, whose RefreshLabel places it. A field that was
    // already being edited has returned above and keeps its caret.
    if (label)
        _cursor = TextCursor::AddTo(label->Object());
    MoveCaret(_text.size());
}

void InputField::EndEditing()
{
    // Clearing the flag first makes a second call, such as from OnDisable or a handler, do
    // nothing.
    if (!std::exchange(_isEditing, false))
        return;
    if (_cursor)
        Destroy(std::exchange(_cursor, nullptr)->Object());
    _clicks = 0;
    _dragged.reset();
    RefreshLabel();
    EDIT_ENDED.Invoke(_text);
}

void InputField::OnEnable()
{
    Widget::OnEnable();
    RefreshLabel();
}

void InputField::OnDisable()
{
    Widget::OnDisable();
    EndEditing();
}

void InputField::OnSizeChanged()
{
    RefreshLabel();
}

void InputField::OnLateUpdate()
{
    if (!_isEditing)
        return;
    Ref<EventSystem> events = EventSystem::Current();
    if (!events || events->Selected() != Object() || !IsInteractable())
        return EndEditing();
    if (!events->IsActiveAndEnabled())
        return;

    if (_dragged)
        FollowMouse();
    FollowKeys();
    std::string typed(Input::TypedText());
    // A submitted line or a handler may end the editing, and the rest of the input is dropped.
    for (size_t at = 0; _isEditing && at < typed.size();)
        Type(Emoji::TextOf(Emoji::ReadForward(typed, at)));
    if (_cursor)
        _cursor->Blink();
}

void InputField::FollowKeys()
{
    // Without Shift an arrow leads to the end of what is selected.
    bool isLeaving = _anchor != _caret && !Input::IsHeld(Key::Shift);
    // With anchor 3 and caret 8, and no Shift, Left leads to 3 and Right to 8.
    if (Input::IsTyped(Key::Left))
        StepTo(isLeaving ? std::min(_anchor, _caret) : Before(_caret));
    if (Input::IsTyped(Key::Right))
        StepTo(isLeaving ? std::max(_anchor, _caret) : Behind(_caret));
    if (hasLines && label && Input::IsTyped(Key::Up))
        MoveCaretToLine(1);
    if (hasLines && label && Input::IsTyped(Key::Down))
        MoveCaretToLine(-1);
    if (Input::WentDown(Key::Home) || Input::WentDown(Key::PageUp))
        StepTo(0);
    if (Input::WentDown(Key::End) || Input::WentDown(Key::PageDown))
        StepTo(_text.size());
    if (Input::IsTyped(Key::Delete))
        Replace(_anchor, _anchor == _caret ? Behind(_caret) : _caret, "");
    if (Input::WentDown(Key::SelectAll))
        SetSelection(0, static_cast<int32_t>(Utf16Length(_text)));
    bool isCut = Input::WentDown(Key::Cut);
    // These are references to _anchor and _caret, so the copy must be taken before Replace moves
    // both.
    auto [first, end] = std::minmax(_anchor, _caret);
    if ((isCut || Input::WentDown(Key::Copy)) && first < end)
        App::SetClipboard(_text.substr(first, end - first));
    if (isCut)
        Replace(_anchor, _caret, "");
    if (Input::WentDown(Key::Paste))
        Insert(App::Clipboard());
    if (Input::WentDown(Key::Tab))
        GoOn(Input::IsHeld(Key::Shift) ? -1 : 1);
}

// A field in a list may have been scrolled out of sight.
bool InputField::BringIntoReach()
{
    if (!IsInteractable())
        return false;
    if (Ref<ScrollView> list = Object()->FindAbove<ScrollView>())
        list->BringIntoView(RectOf(*this));
    auto corners = RectOf(*this)->WorldCorners();
    // The first graphic at the field's middle must belong to it; a field that is covered or cut
    // off there is passed over.
    std::vector<Ref<Graphic>> graphics = GraphicsAt(UiToScreen((corners[0] + corners[2]) / 2.f));
    return !graphics.empty() && graphics.front()->Object()->IsBelow(*Object());
}

void InputField::GoOn(int32_t way)
{
    Ref<Canvas> canvas = Object()->FindAbove<Canvas>();
    if (!canvas)
        return;
    auto fields = canvas->Object()->FindAllBelow<InputField>(true);
    size_t next = std::ranges::find(fields, this, &Ref<InputField>::Get) - fields.begin();
    // Adding the size keeps a step back from the first of 3 fields in range: (0 + 3 - 1) % 3 = 2.
    // The round ends at this field at the latest.
    do
        next = (next + fields.size() + way) % fields.size();
    while (fields[next] != this && !fields[next]->BringIntoReach());
    Post([field = fields[next]] { // in the next frame, or that one would hear of the key, too
        if (field)
            field->Activate();
    });
}

void InputField::Type(std::string_view character)
{
    if (character == "\n" && !hasLines) {
        SUBMITTED.Invoke(std::string(_text)); // a handler may empty the field first
        return EndEditing();
    }
    if (character == "\b")
        return Replace(_anchor, _anchor == _caret ? Before(_caret) : _caret, "");
    Insert(character);
}

bool InputField::IsWelcome(std::string_view character) const
{
    // One emoji may have several parts, and a single unwelcome one refuses it whole.
    for (size_t at = 0; at < character.size();) {
        char32_t part = ReadForward(character, at);
        bool isLineBreak = part == '\n' && hasLines;
        if ((part < ' ' && !isLineBreak) || (isAllowed && !isAllowed(part)))
            return false;
    }
    return true;
}

void InputField::Insert(std::string_view text)
{
    constexpr size_t longest = 4000; // of a whole book in the clipboard only the beginning is taken
    // The selection will be replaced, so it leaves room: with a limit of 10, 8 units and 3 of them
    // selected, 5 more fit. A limit of 0 or less means none.
    auto kept = static_cast<int32_t>(Utf16Length(_text)) - std::abs(Caret() - SelectionAnchor());
    int32_t room = characterLimit > 0 ? characterLimit - kept : std::numeric_limits<int32_t>::max();
    std::string taken;
    for (size_t at = 0; at < std::min(text.size(), longest);) {
        std::string character = Emoji::TextOf(Emoji::ReadForward(text, at));
        if (character == "\t") // between the cells of a table
            character = " ";
        auto length = static_cast<int32_t>(Utf16Length(character));
        // A character that doesn't fit is skipped without ending the loop: with room 1 an emoji of
        // 2 units is left out, but a letter after it is taken.
        if (length <= room && IsWelcome(character)) {
            taken += character;
            room -= length;
        }
    }
    if (!taken.empty())
        Replace(_anchor, _caret, taken);
}

void InputField::Replace(size_t from, size_t to, std::string_view text)
{
    if (from > to)
        std::swap(from, to);
    if (from == to && text.empty())
        return;
    // The caret moves after the text, since the label is drawn from it; CHANGED comes last, when
    // text, caret and label agree.
    _text.replace(from, to - from, text);
    MoveCaret(from + text.size());
    OnTextChanged();
    CHANGED.Invoke(_text);
}

const std::vector<Property>& InputField::Properties() const
{
    static const auto properties =
        JoinProperties(Widget::Properties(), {{"text", &InputField::GetText, &InputField::SetText}});
    return properties;
}

}
