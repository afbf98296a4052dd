/*
 * Converts bytes to Base64 or hexadecimal text and back. The encoders take any bytes; the decoders
 * give none for a foreign character or a wrong length, never a partial result. An empty text is
 * valid and decodes to no bytes.
 */
#include "base/ByteText.h"

namespace Base {

namespace {

constexpr std::string_view base64Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::string_view hexDigits = "0123456789abcdef";

constexpr int8_t notALetter = -1;

constexpr std::array<int8_t, 256> base64Values = [] {
    std::array<int8_t, 256> values;
    values.fill(notALetter);
    for (size_t i = 0; i < base64Letters.size(); ++i)
        values[uint8_t(base64Letters[i])] = int8_t(i);
    return values;
}();

int32_t HexValue(char digit)
{
    if (digit >= '0' && digit <= '9')
        return digit - '0';
    // Setting this bit turns capitals into small letters: 'A' (0x41) becomes 'a' (0x61). Digits
    // have been handled before.
    char lower = char(digit | 0x20);
    return lower >= 'a' && lower <= 'f' ? lower - 'a' + 10 : notALetter;
}

}

std::string ToBase64(ByteView bytes)
{
    std::string text;
    // Rounds up to whole groups of three bytes, with four letters for each: 4 bytes need 8
    // letters.
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t i = 0; i < bytes.size(); i += 3) {
        size_t count = std::min<size_t>(bytes.size() - i, 3);
        // Up to three bytes fill 24 bits from the top, which are then cut into four letters of 6
        // bits. The single byte 0x4D gives 19 and 16, so "TQ", and two '=' replace the letters
        // that have no byte.
        uint32_t bits = uint32_t(bytes[i]) << 16;
        if (count > 1)
            bits |= uint32_t(bytes[i + 1]) << 8;
        if (count > 2)
            bits |= bytes[i + 2];

        text += base64Letters[bits >> 18];
        text += base64Letters[bits >> 12 & 63];
        text += count > 1 ? base64Letters[bits >> 6 & 63] : '=';
        text += count > 2 ? base64Letters[bits & 63] : '=';
    }
    return text;
}

std::optional<std::vector<uint8_t>> FromBase64(std::string_view text)
{
    std::vector<uint8_t> bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t bits = 0;
    size_t letters = 0;
    size_t padding = 0;
    for (char letter : text) {
        if (letter == ' ' || letter == '\t' || letter == '\r' || letter == '\n')
            continue;
        if (letter == '=') {
            ++padding;
            continue;
        }
        int8_t value = base64Values[uint8_t(letter)];
        // A letter after '=' is refused, so padding can only stand at the end; blanks and line
        // breaks may stand anywhere.
        if (value == notALetter || padding > 0)
            return std::nullopt;
        bits = bits << 6 | uint32_t(value);
        // Every letter but the first of four completes a byte, with 4, 2 or 0 bits left over for
        // the next. For "TQ==" the second letter makes bits 1232, and 1232 >> 4 is 0x4D. Older
        // bits drop out at the top or in the cast.
        if (++letters % 4 != 1)
            bytes.push_back(uint8_t(bits >> (4 - letters % 4) * 2 % 8));
    }
    // A single letter left over would need three '=', which the limit of two rules out.
    bool isWhole = (letters + padding) % 4 == 0 && padding <= 2;
    return isWhole ? std::optional(std::move(bytes)) : std::nullopt;
}

std::string ToHex(ByteView bytes)
{
    std::string text;
    text.reserve(bytes.size() * 2);
    for (uint8_t byte : bytes) {
        text += hexDigits[byte >> 4];
        text += hexDigits[byte & 15];
    }
    return text;
}

std::optional<std::vector<uint8_t>> FromHex(std::string_view text)
{
    std::vector<uint8_t> bytes;
    bytes.reserve(text.size() / 2);
    // Stops before an unpaired last digit; the length check at the end then refuses the text.
    for (size_t i = 0; i + 1 < text.size(); i += 2) {
        int32_t high = HexValue(text[i]);
        int32_t low = HexValue(text[i + 1]);
        if (high == notALetter || low == notALetter)
            return std::nullopt;
        bytes.push_back(uint8_t(high << 4 | low));
    }
    return text.size() % 2 == 0 ? std::optional(std::move(bytes)) : std::nullopt;
}

}
