/*
 * Turns the different kinds of journal records into one flat JournalItemInfo, and gives each type
 * its icon and the key of its description. ToInfo picks the type, and the two getters look it up
 * in a shared table.
 */
#include "features/journal/JournalHelper.h"

namespace Game {

struct JournalLook {
    const char* icon;
    const char* description;
};

static const JournalLook& LookOf(JournalRecordType type)
{
    // The type is the index, so the rows must keep the order of JournalRecordType. ShutDownShield,
    // for example, is number 3 and finds the shield icon.
    static constexpr JournalLook looks[] = {
        {"", ""},
        {"journal_icon_event_robbery", "WINDOW_EVENT_LOG_STOLE"},
        {"journal_icon_event_attack", "WINDOW_EVENT_LOG_ATTACKED"},
        {"journal_icon_event_shield", "WINDOW_EVENT_LOG_ATTEMPTED_TO_ATTACK"},
        {"journal_icon_spies", "WINDOW_EVENT_LOG_TRIBUTE"},
    };
    return looks[size_t(type)];
}

std::string JournalItemInfo::IconName() const
{
    return LookOf(RecordType).icon;
}

std::string JournalItemInfo::DescriptionKey() const
{
    return LookOf(RecordType).description;
}

JournalItemInfo JournalHelper::ToInfo(const JournalRecord& record)
{
    using enum JournalRecordType;
    if (auto heist = record.As<Profile::BankHeistJournalRecordDto>())
        return {BankHeist, heist->OpponentId, heist->CreatedAt, heist->DebitDelta};
    // One kind of record gives two types, depending on the shield. Nothing was taken in either
    // case, so the delta stays empty.
    if (auto attack = record.As<Profile::ShutDownJournalRecordDto>())
        return {attack->ShieldOn ? ShutDownShield : ShutDown, attack->OpponentId, attack->CreatedAt, {}};
    if (auto tribute = record.As<Profile::SpyHuntJournalRecordDto>())
        return {SpyHunt, tribute->OpponentId, tribute->CreatedAt, tribute->DebitDelta};
    throw std::invalid_argument(fmt::format("Unhandled JournalRecordDto with type:{}", record.KindName()));
}

}
