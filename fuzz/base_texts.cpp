/*
 * Runs arbitrary bytes through the text helpers: walking by character, UTF-16 indexing, case
 * folding and formatting. The input serves both as the text to handle and as the pattern to format
 * with.
 */
#include "base/Format.h"
#include "base/Text.h"
#include "base/Utf8.h"
#include "base/WithoutSecrets.h"

using namespace Base;

// Texts from outside may hold any bytes.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size)
{
    std::string_view text(data, size);
    size_t characters = 0;
    for (size_t at = 0; at < size; ++characters)
        KindOf(ReadForward(text, at));
    // Walking back must take as many steps as walking forward. With fewer the count stays above
    // zero, and with more the unsigned count wraps round, so either shows.
    for (size_t at = size; at > 0; --characters)
        ReadBackward(text, at);
    if (characters != 0 || ByteAtUtf16Index(text, Utf16Length(text)) != size)
        __builtin_trap();

    std::string upper = ToUpper(text);
    if (!EqualsIgnoringCase(text, upper) || !StartsWithIgnoringCase(upper, text) ||
        !EndsWithIgnoringCase(upper, text))
        __builtin_trap();

    Format(text, 1234.5, DateTime(2024, 2, 29), "text", nullptr);
    FormatNumber(-1234.5, text);
    FormatDecimal(text, "#,##0.0#");
    WithoutSecrets(text).ToString();
    return 0;
}
