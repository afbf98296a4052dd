/*
 * Brings friend codes into the forms that the player and the service use, and finds them in links.
 * Write cleans its input first, so a code that is already grouped comes out the same.
 */
#include "features/friends/FriendCode.h"

#include "base/Utf8.h"

namespace Game {

std::string FriendCode::Clean(std::string_view text)
{
    std::string code;
    for (size_t at = 0; at < text.size();) {
        char32_t character = ReadForward(text, at);
        CharacterKind kind = KindOf(character);
        if (kind == CharacterKind::Letter || kind == CharacterKind::Digit)
            Append(code, ToUpper(character));
    }
    return code;
}

std::string FriendCode::Write(std::string_view text)
{
    constexpr int32_t longest = 12, group = 3;
    std::string clean = Clean(text), code;
    size_t at = 0;
    // Counts characters, not bytes, and drops those after the twelfth. The hyphen goes before a
    // character, never after the last: "4821" becomes "482-1", but "482" stays as it is.
    for (int32_t i = 0; i < longest && at < clean.size(); ++i) {
        if (i > 0 && i % group == 0)
            code += '-';
        Append(code, ReadForward(clean, at));
    }
    return code;
}

// Knows links such as ".../addfriend/?code=482193057316&from=mail" and ".../add-friend/482193057316/".
std::string FriendCode::FindIn(std::string_view link)
{
    for (std::string_view mark : {"code=", "addfriend/", "add-friend/"}) {
        size_t place = link.find(mark);
        if (place == link.npos)
            continue;
        std::string_view rest = link.substr(place + mark.size());
        // An empty code doesn't end the search; the next mark is tried.
        if (std::string_view code = rest.substr(0, rest.find_first_of("&/?#")); !code.empty())
            return std::string(code);
    }
    return {};
}

}
