#pragma once

#include "shared/profile/BoosterSettings.h"

namespace Game {

// Says how a kind of boosters looks, and how a booster is made. Each is a row of the table in the source.
struct BoosterKind {
    const RecordType* Record;
    const RecordType* Definition;
    const char* Title; // keys
    const char* Description;
    const char* HudTitle;                     // on its bar; most kinds have none
    const char* Sign;                         // a picture or a factor: "×{0}", "+{1}%"
    double (*Factor)(const Booster& booster); // 0 for a booster without a factor
    Poly<Booster> (*Make)(const Booster& booster, const Profile::BoosterDefinitionDto& definition);
    String (*OwnSign)(const Profile::BoosterDefinitionDto& definition); // replaces `Sign` if it isn't empty

    static const BoosterKind& Of(const RecordType* booster);
    static const BoosterKind& Of(const Poly<Booster>& booster) { return Of(booster.Type()); }
    static const BoosterKind& Of(const Poly<Profile::BoosterDefinitionDto>& definition);
};

std::string SignOf(const Poly<Booster>& booster, const Profile::BoosterDefinitionDto& definition);

// Returns the small picture of an active booster, behind which others of its kind may wait.
String HudIconOf(const Poly<Profile::BoosterDefinitionDto>& definition, size_t boosterCount);

// Returns the large picture with which the booster is announced.
String AnnouncedPictureOf(const Poly<Profile::BoosterDefinitionDto>& definition, size_t boosterCount);

}
