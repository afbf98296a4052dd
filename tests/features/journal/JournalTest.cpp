/*
 * Checks the journal of what other players did: its popup, the news that slide in, the counts of
 * unread records and the texts for each kind. Records go in through the journal's manager or
 * straight to the news, and the tests read the result from the screen. Names of opponents come
 * from a fake service that answers only when a test lets it.
 */
#include "features/journal/GameJournalManager.h"
#include "features/Features.h"
#include "features/journal/JournalNews.h"
#include "features/journal/JournalPopup.h"
#include "game/Game.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "server/Opponents.h"
#include "ui/UITest.h"

using namespace Game;
using testing::Contains, testing::IsSupersetOf, testing::Not;

namespace {

// Answers every request with the same player, Ada with the id 7, whatever ids were asked for.
// Records therefore use 7 as the opponent where a name matters.
class Players : public Manager, public IPlayerInfos {
public:
    Task<List<PlayerInfo>> GetPlayerInfoListAsync(List<int64_t> userIds) override
    {
        // Holds the names back until a test sets the answer, so that it can look at the screen
        // before they are there.
        co_await Answer.GetTask();
        co_return {{.UserId = 7, .Name = "Ada"}};
    }

    Completion<> Answer;
};

class JournalTest : public UITest {
protected:
    void SetUp() override
    {
        UITest::SetUp();
        game->Install<GameExtension>();
        game->Install<FeaturesExtension>();
        game->Install(players);
        // The same object is installed a second time under its interface, so that whoever asks for
        // names reaches the one whose answer the test controls.
        game->Install<IPlayerInfos>(players);
    }

    std::shared_ptr<Players> players = std::make_shared<Players>();
};

}

TEST_F(JournalTest, TellsWhoDidWhatTheLatestFirst)
{
    // The extra second puts each record just past its full hour. 50 hours are told as "2d ago".
    auto ago = [](int32_t hours) { return DateTime::UtcNow() - TimeSpan(hours, 0, 1); };
    Profile::BankHeistJournalRecordDto heist;
    heist.Id = "1";
    heist.CreatedAt = ago(50);
    heist.OpponentId = 7;
    heist.DebitDelta.Edit().InventoryDelta = {{.DeltaValue = -12345}};
    Profile::ShutDownJournalRecordDto attack;
    attack.Id = "2";
    attack.CreatedAt = ago(3);
    attack.ShieldOn = true;
    Profile::SpyHuntJournalRecordDto tribute; // nothing was taken
    tribute.Id = "3";
    tribute.CreatedAt = ago(1);
    // Given with the oldest first, so the popup has to sort them itself. The order is checked by
    // where the two ages stand among the texts.
    Get<GameJournalManager>().SetState({heist, attack, tribute});

    Get<WindowsManager>().Open(JournalPopupData{});
    player.Steps(30);
    auto texts = player.VisibleTexts();
    EXPECT_THAT(texts, IsSupersetOf({"1h ago", "3h ago", "2d ago", "attacked, but your shield held",
                           "took 12.34K from your bank", "found your spy and took 0"}));
    EXPECT_LT(std::ranges::find(texts, "1h ago"), std::ranges::find(texts, "2d ago"));
    // The records must be readable while the names are still on their way, and Ada appears once
    // the answer is set.
    EXPECT_THAT(texts, Not(Contains("Ada")));
    players->Answer.Set();
    player.Steps(2);
    EXPECT_THAT(player.VisibleTexts(), Contains("Ada"));
}

TEST_F(JournalTest, AnEmptyOneSaysSo)
{
    Get<WindowsManager>().Open(JournalPopupData{});
    player.Steps(30);
    EXPECT_THAT(player.VisibleTexts(), Contains("Nobody has bothered you yet."));
}

// Counts steps to follow two news side by side. The first has gone 230 steps after it was shown,
// so when its text is seen again it can only come from the third.
TEST_F(JournalTest, NewsSlideInEachInAPlaceOfItsOwn)
{
    players->Answer.Set();
    auto& news = Get<JournalNews>();
    auto show = [&](JournalRecordType type) {
        news.Show({.RecordType = type, .OpponentId = 7, .CreatedAt = DateTime::UtcNow()});
    };
    show(JournalRecordType::ShutDown);
    player.Steps(60);
    show(JournalRecordType::ShutDownShield);
    player.Steps(60);
    EXPECT_THAT(
        player.VisibleTexts(), IsSupersetOf({"attacked your town", "attacked, but your shield held"}));
    player.Steps(110); // the first has left, and its place is free
    EXPECT_THAT(player.VisibleTexts(), Not(Contains("attacked your town")));
    show(JournalRecordType::ShutDown);
    player.Steps(60);
    EXPECT_THAT(player.VisibleTexts(), Contains("attacked your town"));
    player.Steps(300);
    EXPECT_THAT(player.VisibleTexts(), testing::IsEmpty());
}

TEST_F(JournalTest, CountsWhatThePlayerHasNotSeen)
{
    auto& journal = Get<GameJournalManager>();
    auto attack = [](const char* id, int32_t daysAgo) {
        return JournalRecord(Profile::ShutDownJournalRecordDto{
            {.Id = id, .CreatedAt = DateTime::UtcNow() - TimeSpan(24 * daysAgo, 0, 0)}});
    };
    // Of these only the record of 3 days ago counts as unread; the one of 12 days is too old.
    // Neither came during this session, hence the 0.
    journal.SetState({attack("a", 12), attack("b", 3)});
    EXPECT_EQ(journal.GetCountOfUnreadMessages(), 1);
    EXPECT_EQ(journal.GetCountOfUnreadMessagesInSession(), 0);

    std::string told;
    journal.ADDED_RECORD.Add(&*game, [&](const JournalRecord& record) { told += record->Id; });
    journal.ProcessRecord(attack("c", 2));
    // A record whose id is already known is dropped without telling anybody, even if its date
    // differs. That is why "c" is told once and the badge below says 2, for "c" and "d".
    journal.ProcessRecord(attack("c", 1));
    journal.ProcessRecord(attack("d", 1));
    EXPECT_EQ(told, "cd");
    EXPECT_EQ(journal.GetCountOfUnreadMessages(), 0);

    auto badge = [this] {
        return Get<GameBubbleNotificationManager>().GetNotificationState(BubbleNotificationType::Journal);
    };
    EXPECT_EQ(badge(), 2);
    // Opening the popup counts as having seen the records, and clears the badge.
    Get<WindowsManager>().Open(JournalPopupData{});
    player.Steps(2);
    EXPECT_EQ(badge(), 0);
}

// The shield alone decides here: with it the same record is described as an attempt, and the
// opponent is kept.
TEST(JournalHelper, TellsAShieldedAttackFromASuccessfulOne)
{
    Profile::ShutDownJournalRecordDto attack;
    attack.OpponentId = 7;
    EXPECT_EQ(JournalHelper::ToInfo(attack).IconName(), "journal_icon_event_attack");
    attack.ShieldOn = true;
    JournalItemInfo info = JournalHelper::ToInfo(attack);
    EXPECT_EQ(info.DescriptionKey(), "WINDOW_EVENT_LOG_ATTEMPTED_TO_ATTACK");
    EXPECT_EQ(info.OpponentId, 7);
}
