/*
 * Derives a name and a picture from a player's id, and cleans and judges names. Nothing is stored:
 * PickFor turns the id into an index, so the same id always leads to the same entry. Names and
 * pictures are tables of different length, so they are combined freely, and IsFaceSuited finds out
 * whether a pair happens to match.
 */
#include "app/helpers/PlayerInfoHelper.h"

#include "base/Utf8.h"

namespace Game {

// Order and length decide who gets which name. Any change here renames players who have chosen
// none, and `suited` has to change with it.
static constexpr std::string_view names[] = {"LuckyShot", "SilentFang", "ViciousAce", "CunningFox",
    "SlickBlade", "IronFist", "SharpWhisper", "SilentRazor", "SwiftJack", "SilentThief", "SilverSnake",
    "DarkHawk", "WolfStrike", "SilentBlade", "BlackCobra", "RazorEdge", "FastHands", "SavageFox",
    "SilentHawk", "ColdHand", "IceDagger", "SilentJoker", "ColdFox", "GrimFang", "SnakeEyes", "SlyFox",
    "ColdShadow", "SilentDon", "BulletKing", "SteelWolf", "GhostBlade", "ShadowBoss", "IronJack"};

static const std::string avatars[] = {
    "avatar_001", "avatar_002", "avatar_003", "avatar_004", "avatar_005", "avatar_006", "avatar_007"};

// Which of the avatars suits each of the names. None is a snake, a wolf or a hawk.
static constexpr int8_t none = -1, fox = 0, bear = 1, panda = 2, cat = 3, tiger = 4, frog = 5, lion = 6;
static constexpr int8_t suited[] = {frog, tiger, lion, fox, cat, bear, cat, tiger, frog, panda, none, none,
    none, tiger, none, tiger, frog, fox, none, panda, cat, panda, fox, lion, none, fox, cat, bear, lion, none,
    panda, bear, bear};
// Compares the lengths only; that the entries are in the same order has to be seen to by hand.
static_assert(std::size(suited) == std::size(names));

// In the order of the avatars that took their place.
static constexpr std::string_view oldAvatars[] = {"meta_hero_013", "meta_hero_005", "meta_hero_001",
    "meta_hero_006", "meta_hero_010", "meta_hero_008", "meta_hero_014"};

// Other clients count with 32 bits, sign included.
static const auto& PickFor(int64_t userId, const auto& choices)
{
    // Widened again before std::abs, since the smallest 32-bit number has no positive counterpart
    // in 32 bits. The id 4,294,967,295 becomes -1, then 1, and picks the second entry.
    return choices[std::abs(int64_t(int32_t(userId))) % std::ssize(choices)];
}

std::string PlayerInfoHelper::GetPlayerName(int64_t userId)
{
    return std::string(PickFor(userId, names));
}

std::string PlayerInfoHelper::GetPlayerAvatar(int64_t userId)
{
    return PickFor(userId, avatars);
}

bool PlayerInfoHelper::IsFaceSuited(int64_t userId)
{
    int8_t face = PickFor(userId, suited);
    // The id 168 gets "CunningFox" with avatar_001, the fox, and matches. The id 3 gets the same
    // name, but avatar_004.
    return face != none && GetPlayerAvatar(userId) == avatars[face];
}

std::span<const std::string> PlayerInfoHelper::GetAvailableAvatars()
{
    return avatars;
}

void PlayerInfoHelper::FillDefaults(int64_t userId, String& name, String& avatar)
{
    if (name.empty())
        name = GetPlayerName(userId);
    if (avatar.empty())
        avatar = GetPlayerAvatar(userId);
    // Applies to pictures that were passed in: "meta_hero_001" is third in the old list and
    // becomes avatar_003. Other names stay untouched.
    auto old = std::ranges::find(oldAvatars, std::string_view(avatar));
    if (old != std::end(oldAvatars))
        avatar = avatars[old - oldAvatars];
}

// The name is replaced by its cleaned form whatever the answer is. Forbidden symbols are reported
// before the length, so "a!" becomes "a" and yields ContainsForbiddenSymbols, not ToShort.
PlayerNameState PlayerInfoHelper::CheckName(std::string& name)
{
    std::string kept;
    int32_t length = 0;
    bool isClean = true;
    for (size_t at = 0; at < name.size();) {
        char32_t character = ReadForward(name, at);
        // std::isalpha is defined only for values of an unsigned char and EOF, so larger
        // characters must be ruled out first.
        bool isLatin = character < 128 && std::isalpha(int(character));
        if (isLatin || KindOf(character) == CharacterKind::Digit) {
            Append(kept, character);
            ++length;
        } else {
            isClean = false;
        }
    }
    name = kept;
    if (!isClean)
        return PlayerNameState::ContainsForbiddenSymbols;
    // Normal are 3 to 15 characters.
    return length >= 16 ? PlayerNameState::ToLong
           : length < 3 ? PlayerNameState::ToShort
                        : PlayerNameState::Normal;
}

}
