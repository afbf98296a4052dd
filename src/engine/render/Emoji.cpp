/*
 * Reads text in units that are drawn as one, and gives each unit of several characters a number
 * that fits in a char32_t. Reading forward first gathers the neighbours that may belong together,
 * then looks up or assigns the number for their text. The other functions accept such numbers as
 * well as plain characters and turn them back into text through the same table. That table, the
 * colour font and the finished pictures are shared by the whole program and grow as new text is
 * met. A number therefore has a meaning only while the program runs and must not be stored.
 */
#include "engine/render/Emoji.h"

#include "base/Utf8.h"
#include "engine/render/Font.h"

#include <SDL_ttf.h>

#include <unordered_map>

namespace Engine {

namespace {

// One more than the last Unicode character, 0x10FFFF. The first sequence met gets 0x110000, the
// next 0x110001.
constexpr char32_t firstSequence = 0x110000;
constexpr char32_t joiner = 0x200D; // also between the letters of some languages

struct Sequence {
    std::string text;
    bool isPicture;
};

struct Pictures {
    TTF_Font* font = Font::Open("NotoColorEmoji.ttf", 109); // the only size that it has
    std::vector<Sequence> sequences;
    std::unordered_map<std::string, char32_t> numbers; // of the sequences; 0 for what is no picture
    std::unordered_map<char32_t, std::unique_ptr<Texture>> drawn;
};

// Made at the first call and never destroyed, so it can still be used while static objects are
// taken down.
Pictures& GetPictures()
{
    static auto& pictures = *new Pictures;
    return pictures;
}

bool IsBetween(char32_t character, char32_t first, char32_t last)
{
    return character >= first && character <= last;
}

// Whether two neighbours may be parts of one picture.
bool AreJoined(char32_t character, char32_t next)
{
    constexpr char32_t colored = 0xFE0F, keyFrame = 0x20E3;
    bool isFlag = IsBetween(character, 0x1F1E6, 0x1F1FF) && IsBetween(next, 0x1F1E6, 0x1F1FF);
    bool isSkinTone = IsBetween(next, 0x1F3FB, 0x1F3FF), isTag = IsBetween(next, 0xE0020, 0xE007F);
    return isFlag || isSkinTone || isTag || character == joiner || next == joiner || next == colored ||
           next == keyFrame;
}

// Whether the next character is a mark on this one, or goes on with a syllable of Hindi.
bool AreOneSign(char32_t character, char32_t next)
{
    constexpr char32_t joinsConsonants = 0x94D;
    // Leaves out what lies outside these blocks early, among it the joiner 0x200D, which AreJoined
    // deals with.
    if (!IsBetween(next, 0x300, 0x1FFF))
        return false;
    bool isVowelSign = next == 0x903 || IsBetween(next, 0x93E, 0x94C) || next == 0xE33;
    // 0x937 goes on with a syllable after 0x94D, but begins a new one after a consonant such as
    // 0x915.
    return isVowelSign || KindOf(next) == CharacterKind::Mark ||
           (character == joinsConsonants && IsBetween(next, 0x915, 0x939));
}

// The bytes behind each of the characters that may belong to the first one, which ends at byte `at`.
std::vector<size_t> EndsOf(
    std::string_view text, size_t at, char32_t first, bool (*belong)(char32_t character, char32_t next))
{
    // Limits how much is gathered for one unit; longer chains are split and reading goes on behind
    // them.
    constexpr size_t longest = 16;
    std::vector<size_t> ends;
    for (char32_t last = first, next; ends.size() < longest; last = next) {
        next = ReadForward(text, at);
        if (!next || !belong(last, next))
            break;
        ends.push_back(at);
    }
    return ends;
}

// The font draws several pictures for what it doesn't know.
bool IsOnePicture(const std::string& text)
{
    // A digit, or another ASCII character, counts as a picture only with the key frame at its end.
    // Otherwise it stays a letter, even with a colour mark behind it.
    bool isDigit = uint8_t(text[0]) < 0x80;
    if (isDigit && !text.ends_with("\u20E3"))
        return false;
    int width = 0, height = 0;
    TTF_SizeUTF8(GetPictures().font, text.c_str(), &width, &height);
    // Parts that the font cannot join are drawn side by side, which makes the text at least about
    // twice as wide as high.
    return width > 0 && width < 2 * height;
}

// Gives 0 for a text that is not one picture. That answer is kept too, so the font measures each
// text only once.
char32_t NumberOf(std::string_view text, bool isPicture)
{
    auto& [font, sequences, numbers, drawn] = GetPictures();
    auto [entry, isNew] = numbers.try_emplace(std::string(text));
    if (isNew && (!isPicture || IsOnePicture(entry->first))) {
        entry->second = firstSequence + static_cast<char32_t>(sequences.size());
        sequences.push_back({entry->first, isPicture});
    }
    return entry->second;
}

Texture Draw(const std::string& text)
{
    std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> drawn(
        TTF_RenderUTF8_Blended(GetPictures().font, text.c_str(), {255, 255, 255, 255}), &SDL_FreeSurface);
    if (!drawn)
        return {1, 1, {0, 0, 0, 0}};

    // The picture is centred in a square. If 136 by 128 pixels were drawn, the side is 136 and the
    // first row is (136 - 128) / 2 = 4.
    int32_t side = std::max(drawn->w, drawn->h);
    Texture picture(side, side, {0, 0, 0, 0});
    Color32* target = picture.EditPixels().data() + (side - drawn->h) / 2 * side + (side - drawn->w) / 2;
    for (int32_t row = 0; row < drawn->h; ++row) {
        auto* source = reinterpret_cast<const uint32_t*>(
            static_cast<const uint8_t*>(drawn->pixels) + row * drawn->pitch);
        for (int32_t column = 0; column < drawn->w; ++column) {
            uint32_t pixel = source[column], alpha = pixel >> 24;
            // The colours are multiplied with their alpha.
            auto part = [&](int shift) {
                // Divides the alpha out again: a stored 64 with alpha 128 becomes 64 * 255 / 128 =
                // 127. The limit catches parts that are larger than their alpha, and alpha 0 must
                // not be divided by.
                return static_cast<uint8_t>(alpha ? std::min((pixel >> shift & 255) * 255 / alpha, 255u) : 0);
            };
            target[row * side + column] = {part(16), part(8), part(0), static_cast<uint8_t>(alpha)};
        }
    }
    picture.ColorRims();
    return picture;
}

}

char32_t Emoji::ReadForward(std::string_view text, size_t& at)
{
    size_t start = at;
    char32_t first = Base::ReadForward(text, at);
    // The quick way for plain text: nothing follows, or two ASCII characters stand side by side,
    // which never join.
    if (at >= text.size() || (first < 0x80 && uint8_t(text[at]) < 0x80))
        return first;

    std::vector<size_t> ends = EndsOf(text, at, first, AreOneSign);
    // Letters take their whole run of marks at once, without asking the colour font.
    if (!ends.empty() && KindOf(first) == CharacterKind::Letter) {
        at = ends.back();
        return NumberOf(text.substr(start, at - start), false);
    }
    ends = EndsOf(text, at, first, AreJoined);
    if (ends.empty() || first == joiner || !Has(first))
        return first;
    // Tries the longest run first and drops one character at a time. Four flag letters in a row
    // are gathered together, but if they show as two flags they are too wide, and the run shrinks
    // until one picture fits.
    for (; !ends.empty(); ends.pop_back()) {
        if (char32_t number = NumberOf(text.substr(start, ends.back() - start), true)) {
            at = ends.back();
            return number;
        }
    }
    return first;
}

std::string Emoji::TextOf(char32_t character)
{
    // Throws for a number that was never given out.
    if (character >= firstSequence)
        return GetPictures().sequences.at(character - firstSequence).text;
    std::string text;
    Append(text, character);
    return text;
}

char32_t Emoji::FirstOf(char32_t character)
{
    size_t at = 0;
    return character < firstSequence ? character : Base::ReadForward(TextOf(character), at);
}

bool Emoji::Has(char32_t character)
{
    if (character >= firstSequence)
        return GetPictures().sequences.at(character - firstSequence).isPicture;
    return TTF_GlyphIsProvided32(GetPictures().font, character);
}

bool Emoji::IsAlwaysColored(char32_t character)
{
    constexpr std::u32string_view older =
        U"⌚⌛⏩⏪⏫⏬⏰⏳◽◾☔☕♈♉♊♋♌♍♎♏♐♑♒♓♿⚓⚡⚪⚫⚽⚾⛄⛅⛎⛔⛪⛲⛳⛵⛺⛽"
        U"✅✊✋✨❌❎❓❔❕❗➕➖➗➰➿⬛⬜⭐⭕";
    // Numbers of sequences are above 0x1F000 as well, so Has decides there: true for a flag, false
    // for a syllable.
    return character >= 0x1F000 ? Has(character) : older.find(character) != older.npos;
}

Texture& Emoji::PictureOf(char32_t character)
{
    std::unique_ptr<Texture>& picture = GetPictures().drawn[character];
    if (!picture) {
        picture = std::make_unique<Texture>(Draw(TextOf(character)));
        // The source holds the character and not the text, since the number can be turned into
        // text again at any time.
        picture->SetSource([character] { return Draw(TextOf(character)); });
    }
    return *picture;
}

Ref<Texture> Emoji::Find(std::string_view text)
{
    size_t end = 0;
    char32_t character = ReadForward(text, end);
    // Text behind the first unit rules a picture out. Plain ASCII does too, but a framed digit
    // passes, as its number is a sequence's.
    bool isPicture = character > 0x7F && end == text.size() && Has(character);
    return isPicture ? &PictureOf(character) : nullptr;
}

}
