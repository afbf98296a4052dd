#pragma once

#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widget.h"

namespace Engine {

class TextCursor;

// A line of text that the player writes, or several. Positions and lengths count UTF-16 units, as the game's
// rules do.
class InputField : public Widget,
                   public ClickHandler,
                   public DragHandler,
                   public WheelHandler,
                   public LayoutSource {
public:
    // Tells the field's own text. A handler may write another one, which changes what it was told too.
    Event<const std::string&> CHANGED;
    Event<const std::string&> SUBMITTED;
    Event<const std::string&> EDIT_ENDED;
    SLOT(Text, label);
    OPTIONAL(Graphic, placeholder); // seen while there is no text
    OPTIONAL(Graphic, reminder);    // seen while there is one: what the field is for

    bool hasLines = false;      // Return begins another one, and it wants to be high enough for all
    int32_t characterLimit = 0; // 0: none
    std::function<bool(char32_t)> isAllowed; // none: all characters are

    const std::string& GetText() const { return _text; }
    void SetText(std::string_view text); // tells when that changes it
    void SetSilently(std::string_view text);

    // From now on the field gets what is typed, until something else is touched.
    void Activate();
    void EndEditing();
    bool IsEditing() const { return _isEditing; }

    // The selection lies between the anchor and the caret; typing replaces it.
    int32_t Caret() const;
    int32_t SelectionAnchor() const;
    void SetCaret(int32_t position) { SetSelection(position, position); }
    void SetSelection(int32_t anchor, int32_t caret);

    virtual void RefreshLabel();

    // The second of several clicks selects a word, the third one everything.
    void OnPointerClick(PointerEvent& event) override;
    // The mouse selects what it is dragged over. A finger moves the list around the field.
    bool IsDraggedBy(int64_t finger) const override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override { _dragged = event.position; }
    void OnEndDrag(PointerEvent& event) override { _dragged.reset(); }
    void OnWheel(PointerEvent& event) override;
    void OnEnable() override;
    void OnDisable() override;
    void OnSizeChanged() override;
    void OnLateUpdate() override;
    LayoutSize WishedSize(Axis axis) const override;
    const std::vector<Property>& Properties() const override;

private:
    void Type(std::string_view character);
    bool IsWelcome(std::string_view character) const;
    void Insert(std::string_view text); // as much of it as may stand there
    void FollowKeys();
    void GoOn(int32_t way); // to the next field, or the one before
    bool BringIntoReach();  // false where that can't be
    // Puts the text in place of these bytes.
    void Replace(size_t from, size_t to, std::string_view text);
    // The place one character away, or with Ctrl one word.
    size_t Before(size_t byte) const;
    size_t Behind(size_t byte) const;
    void MoveCaret(size_t byte);
    void Select(size_t anchor, size_t caret);
    size_t TouchedByte(Vec2 screenPoint) const;
    void Activate(Vec2 screenPoint);   // with the caret there
    void SelectClicked();              // by the number of clicks
    void FollowMouse();                // also beyond the edges, where the text moves on
    void StepTo(size_t byte);          // with Shift it selects what lies on its way
    void MoveCaretToLine(int32_t way); // so many lines from its own
    void OnTextChanged();
    Vec2 Room() const;
    TextLayout LayOut() const; // the whole text, as if there were room for all of it
    std::string_view ChooseShown();
    std::string_view ChooseShownLines();

    std::string _text;
    size_t _firstShown = 0; // a long text moves under the label, so that the caret is always seen
    size_t _caret = 0, _anchor = 0;
    int32_t _clicks = 0; // in quick succession
    double _lastClick = 0;
    std::optional<Vec2> _dragged; // where the mouse is while it selects
    bool _isEditing = false;
    Ref<TextCursor> _cursor;
};

}
