/*
 * Offers the journal popup and two buttons that feed made-up records to GameJournalManager. The
 * window sets a whole state at once, while the buttons send single records through ProcessRecord
 * after a delay. Attack and Heist build the records for both ways.
 */
#include "base/Delay.h"
#include "devtools/cheats/Cheats.h"
#include "features/journal/GameJournalManager.h"
#include "features/journal/JournalPopup.h"
#include "sdk/time/INtpTimer.h"
#include "shared/InventoryItem.h"

namespace Game {

namespace {

// Fills the journal with attacks of players who don't exist.
class JournalCheats : public Cheats {
    void Initialize() override
    {
        Cheats::Initialize();
        AddWindow([this] {
            // Records that are already there stay. The made-up ones only fill an empty journal.
            if (_journal->GetRecords().empty())
                _journal->SetState({Heist(), Attack(87654321, false), Attack(12345678, true)});
            return JournalPopupData{};
        });
    }

    std::vector<Cheat> GetRows() override
    {
        using enum CheatCategory;
        using enum CheatPlace;
        return {{Common, Offline, "Schedule 1 internal notification (3sec)",
                    CheatButton{[this] { TellLater(3, Attack(12345678, true)); }}},
            {Common, Everywhere, "Schedule 3 internal notification (3sec)", CheatButton{[this] {
                 TellLater(3, Attack(12345678, true));
                 TellLater(3, Attack(87654321, false));
                 // Due a second after the two attacks, which share the same delay.
                 TellLater(4, Heist());
             }}}};
    }

    void TellLater(double seconds, const JournalRecord& record)
    {
        // Captures a copy of the record, because the callers pass temporaries that are gone before
        // the delay ends.
        Delay(this, seconds, [=, this] { _journal->ProcessRecord(record); });
    }

    JournalRecord Attack(int64_t opponent, bool isShieldOn) const
    {
        Profile::ShutDownJournalRecordDto record{.OpponentId = opponent, .ShieldOn = isShieldOn};
        // A new Id for each call, so pressing a button twice doesn't send the same record again.
        record.Id = NewGuid();
        record.CreatedAt = After(0);
        return record;
    }

    JournalRecord Heist() const
    {
        Profile::BankHeistJournalRecordDto record{.OpponentId = 11223344};
        record.Id = NewGuid();
        // 2 hours and 45 minutes ago, while an attack is dated to the moment it is built.
        record.CreatedAt = After(-2.75 * hour);
        record.DebitDelta.Edit().InventoryDelta.push_back(
            {.Item = InventoryItem::Of(MoneyItem(), 155)->ToRecord(), .DeltaValue = -155});
        return record;
    }

    Inject<GameJournalManager> _journal{this};
};

}

void InstallJournalCheats(IContext& game)
{
    game.Install<JournalCheats>();
}

}
