#pragma once

#include "base/Event.h"
#include "engine/assets/IconTable.h"
#include "engine/ui/TextLayout.h"

namespace Engine {

// The common part of texts on canvases and in space. The lines are laid out once in the frame of a change,
// when all rectangles have their size; a text at rest costs nothing.
class TextContent {
public:
    virtual ~TextContent() = default;

    // Raised after any text was laid out anew.
    static inline Event<TextContent&> TEXT_CHANGED;

    const std::string& GetText() const { return _text; }
    virtual void SetText(std::string_view text); // the same text again changes nothing
    bool removeTags = false;                     // from now on texts lose whatever stands between < and >
    // How often a text was set, also the same one again. Whoever changes it over time sees by this that
    // somebody else has taken over.
    uint32_t TimesSet() const { return _timesSet; }

    const TextFormat& Format() const { return _format; }
    TextFormat& EditFormat(); // for changes right away, not to be kept

    // A fitted one is known after the frame's layout, or after a call of Layout.
    float FontSize() const { return _format.isFitted ? _layout.FontSize() : _format.size; }
    void SetFontSize(float size);
    bool IsFitted() const { return _format.isFitted; }
    void SetFitted(bool isFitted); // switched off, the text keeps the size that was found for it

    // The margins that stay free inside of the rectangle: left, top, right, bottom.
    Vec4 Margins() const { return _margins; }
    void SetMargins(const Vec4& margins);

    const TextOutline& Outline() const { return _outline; }
    void SetOutline(const TextOutline& outline);

    // To be called again when the table has changed. None: the one that all texts share.
    void SetIcons(const Ref<IconTable>& icons);
    static inline Ref<IconTable> sharedIcons;

    // The room that a text in this format takes when it may be as wide as this.
    Vec2 PreferredSize(std::string_view text, float width = std::numeric_limits<float>::infinity()) const;
    // The layout around the origin of the rectangle, brought up to date within the call.
    const TextLayout& Layout();

    // Lays out what has changed. Called once a frame.
    static void UpdateAll();
    static void Reset(); // forgets what all texts share

protected:
    // Called after each new layout. The corners of the letters may be moved, for instance along a curve.
    virtual void OnLaidOut(std::span<Glyph> glyphs) {}

    virtual Rect TextRect() const = 0;
    virtual Color TextColor() const = 0; // of what the markup leaves as it is
    virtual bool IsShown() const = 0;
    virtual void OnTextChanged() = 0; // the wish for room has changed too
    virtual void OnLookChanged() = 0;

    void Invalidate();
    void Enlist(); // called when it is shown again
    void RefreshColor() { _layout.SetColor(TextColor()); }
    const std::vector<Glyph>& ShownGlyphs() const { return _layout.Glyphs(); }

private:
    Rect Box() const;
    void AddIcons();

    std::string _text;
    uint32_t _timesSet = 0;
    TextFormat _format;
    Vec4 _margins{};
    TextOutline _outline;
    Ref<IconTable> _icons;

    TextLayout _layout;
    Rect _box; // for which it was laid out
    bool _isOutdated = true;
};

}
