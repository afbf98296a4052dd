/*
 * Plays through the support pages as a player would, with presses, typed words and drags, against
 * a help desk that runs beside the test. The fixture starts the game and points its settings at
 * the desk; a test then queues an odd answer with desk.Answer where it needs one and waits for
 * words on the screen. Begin starts the game anew, while the desk and the device keep what they
 * have. The parameterized test walks the same way once for each mishap.
 */
#include "engine/assets/ContentFolder.h"
#include "engine/services/Recorder.h"
#include "engine/ui/Canvas.h"
#include "sdk/account/PlayerTest.h"
#include "sdk/notifications/NotificationsService.h"
#include "sdk/overlay/ActionText.h"
#include "sdk/support/SupportTickets.h"
#include "sdk/support/overlay/MessageView.h"
#include "sdk/support/overlay/SupportOverlay.h"
#include "sdk/udp/UdpService.h"
#include "services/HelpDeskService.h"

#include <filesystem>

using namespace ZandorraSDK;

namespace {

using Reply = LocalServer::Reply;

class SupportLifeTest : public PlayerTest {
protected:
    void SetUp() override
    {
        PlayerTest::SetUp();
        Begin();
    }

    // The game as it begins after it was ended.
    void Begin()
    {
        Restart();
        // The addresses are set after each restart and before the account starts, so whatever that
        // start asks of the support goes to the desk.
        ZandorraSettings& settings = Get<ZandorraSettings>();
        settings.Test.Support = settings.Test.Attachments = desk.Url();
        EXPECT_TRUE(Finish(account->Init()).IsSucceed());
    }

    void TapLink(const std::string& words)
    {
        // The text may lie below any root of the scene, so the texts of all roots are gathered
        // first. The caller must make sure that the words are there and hold a link, because both
        // finds are used unchecked.
        std::vector<Ref<ActionText>> texts;
        for (SceneObject* root : SceneRoots()) {
            for (const Ref<ActionText>& text : root->FindAllBelow<ActionText>(true))
                texts.push_back(text);
        }
        auto text = std::ranges::find_if(
            texts, [&](const auto& text) { return text->GetText().find(words) != std::string::npos; });
        const auto& characters = (*text)->Layout().Characters();
        auto link = std::ranges::find_if(characters, [](const auto& one) { return one.link >= 0; });
        // Characters outside a link have a negative number there. Two places past the first one
        // with a link lies inside its words, and the middle of the cursor at that place is tapped.
        Rect cursor = (*text)->Layout().CursorAt(int32_t(link - characters.begin()) + 2);
        player.Tap(UiToScreen((*text)->GetTransform()->ToWorld({cursor.Center(), 0})));
        player.Steps(8);
    }

    // The desk learns from the local server which player a token belongs to.
    HelpDeskService desk{[this](const std::string& token) { return server.PlayerOf(token); }};
};

// Empty words stand for no mishap at all, so Mishap{} is the run in which everything works.
struct Mishap {
    Reply reply;
    std::string words; // that the player reads

    friend void PrintTo(const Mishap& mishap, std::ostream* out) { *out << mishap.words; }
};

class SupportMishapsTest : public SupportLifeTest, public testing::WithParamInterface<Mishap> {
protected:
    // The first attempt goes wrong.
    void Ask(const std::string& operation, const std::string& button, const std::string& outcome)
    {
        const auto& [reply, words] = GetParam();
        if (!words.empty()) {
            // The bad answer is queued for this one operation. Once its message is closed, the
            // same button must work without anything being entered again.
            desk.Answer(operation, reply);
            Press(button);
            WaitFor(words);
            Press("OK");
        }
        Press(button);
        WaitFor(outcome);
    }
};

}

// One visit, then a second after a restart. Ask marks the five requests that go wrong first; the
// steps between them must leave the page as the next one expects it.
TEST_P(SupportMishapsTest, FromAQuestionToItsSolution)
{
    Task<> visit = Get<SupportOverlay>().ShowFaq();
    WaitFor("How can we help you?");
    // Capitals and a space at the end don't hinder the search.
    Type("search", "DICE ");
    Press("How do I get more dice?");
    WaitFor("Did this help you?");
    Type("search", "zzz");
    // Nothing matches, so the page offers to write instead of showing an answer.
    EXPECT_TRUE(Sees("WRITE TO US"));
    EXPECT_FALSE(Sees("Did this help you?"));
    PressBackKey();
    // A single find is opened at once, without a press.
    Type("search", "damaged");
    EXPECT_TRUE(Sees("1 found"));
    EXPECT_TRUE(Sees("Did this help you?"));
    PressBackKey();
    // Opened large, the picture takes the presses until the back key closes it.
    Press("picture");
    EXPECT_FALSE(player.Press("yes")) << "the picture covers it";
    PressBackKey();
    // A link inside an answer leads to another question, and back returns to the answer it came
    // from.
    TapLink("What are cards?");
    WaitFor("What are cards for?");
    Press("back");
    WaitFor("How do I get more dice?");
    // NO can be taken back and given again, and then leads on to writing.
    Press("NO");
    Press("takeBack");
    Press("NO");
    Press("WRITE TO US");
    Press("SEND");
    EXPECT_TRUE(Sees("Please write a few words first."));
    Type("message", "They are all gone.\nAll! 😢");
    // The recorder plays the device's choice of a picture, so its answer must be there before the
    // button is pressed.
    Recorder::Next("device.pickPicture", {.text = ContentFolder() + "/pictures/icon_van.png"});
    Press("ADD A PICTURE");
    player.Steps(10);
    Ask("ticket.create", "SEND", "Your requests");
    EXPECT_TRUE(Sees("Request #1042"));
    Press("back");
    WaitFor("How do I get more dice?");

    Begin(); // the next day
    visit = Get<SupportOverlay>().ShowFaq();
    WaitFor("How can we help you?");
    EXPECT_EQ(std::ranges::count(desk.Server.Requests(), "/faq", &LocalServer::Request::path), 1)
        << "the device has it";
    Ask("ticket.list", "tickets", "Request #1042");
    Ask("ticket.info", "open", "They are all gone.\nAll! 😢");
    EXPECT_TRUE(Sees("This is a sample of our support"));
    WaitFor("Thank you for writing!");
    Type("message", "It does");
    Ask("ticket.post", "send", "Thank you! I have told Nora.");
    WaitFor("Then all is well. Have fun in your town!");
    Press("stars");
    Ask("ticket.rate", "rate", "Thank you! Have fun in your town! 💚");
    Press("quit");
    player.Steps(8);
    // Quitting closes the pages and also ends the task that ShowFaq returned.
    EXPECT_TRUE(visit.IsDone());
    EXPECT_THAT(player.VisibleTexts(), testing::IsEmpty());
}

// A lost connection, a status without words, a refusal with words of its own, and a body that
// can't be read. The number in brackets appears for a failing status without a message; a msg from
// the server is shown as it is.
INSTANTIATE_TEST_SUITE_P(Support, SupportMishapsTest,
    testing::Values(Mishap{},
        Mishap{{.fault = Reply::HangsUp}, "We can't be reached right now. Please try again later."},
        Mishap{{.status = 503}, "[503] Something went wrong on our side. Please try again later."},
        Mishap{{.status = 400, .body = R"({"code":7,"msg":"Nora is on holiday"})"}, "Nora is on holiday"},
        Mishap{{.body = "<html>"}, "Something went wrong on our side. Please try again later."}));

TEST_F(SupportLifeTest, WithoutQuestionsThePlayerCanStillWrite)
{
    for (const char* operation : {"support.init", "faq"}) {
        // Each of the two requests behind the first page fails once. After the error the player
        // must get the way to write, not a closed page.
        desk.Answer(operation, {.status = 500});
        Task<> visit = Get<SupportOverlay>().ShowFaq();
        WaitFor("[500] Something went wrong on our side");
        Press("OK");
        WaitFor("Write to us?");
        Press("back");
        player.Steps(8);
        EXPECT_TRUE(visit.IsDone());
    }
}

TEST_F(SupportLifeTest, QuestionsWithoutAnAnswerAreAskedForAgain)
{
    // The question has no answer, so this list isn't good enough to keep.
    desk.Answer("faq", {.body = R"([{"id":"a","title":"Dice","questions":[{"id":"b","title":"Why?"}]}])"});
    // Requests since the test began: the first start gets the list above, the second asks again
    // and gets the desk's own, and the third finds that one on the device, so the count stays at
    // 2.
    for (int32_t asked : {1, 2, 2}) {
        Task<> visit = Get<SupportOverlay>().ShowFaq();
        WaitFor("How can we help you?");
        EXPECT_EQ(std::ranges::count(desk.Server.Requests(), "/faq", &LocalServer::Request::path), asked);
        Begin();
    }
}

TEST_F(SupportLifeTest, PicturesThatNobodyLooksAtLeaveTheDevice)
{
    std::string folder = Files::PersistentPath() + "/Support/Images", old = folder + "/a",
                used = folder + "/b";
    Files::CreateFolder(folder);
    Files::Write(old, "");
    Files::Write(used, "");
    auto now = std::filesystem::file_time_type::clock::now();
    // One picture was last used 31 days ago and the other 29, so the limit lies between them.
    // Visiting the support is enough to clear the folder.
    std::filesystem::last_write_time(old, now - std::chrono::days(31));
    std::filesystem::last_write_time(used, now - std::chrono::days(29));
    Get<SupportOverlay>().ShowCreateTicket();
    WaitFor("SEND");
    Press("back");
    player.Steps(8);
    EXPECT_EQ(Files::List(folder), std::vector{used});
}

TEST_F(SupportLifeTest, AServerThatKeepsSilentHoldsNobody)
{
    Task<> visit = Get<SupportOverlay>().ShowCreateTicket();
    WaitFor("SEND");
    Type("message", "Hello");
    // No answer comes, yet back must close the page and end the visit. The words are kept for the
    // next one, since nobody knows whether the ticket has arrived.
    desk.Answer("ticket.create", {.fault = Reply::KeepsSilent});
    Press("SEND");
    Press("back");
    player.Steps(8);
    EXPECT_TRUE(visit.IsDone());
    visit = Get<SupportOverlay>().ShowCreateTicket();
    WaitFor("Hello"); // is still there
}

TEST_F(SupportLifeTest, ATicketOnItsWayArrivesThoughSomebodyElsePlays)
{
    Get<SupportOverlay>().ShowCreateTicket();
    WaitFor("ADD A PICTURE");
    Type("message", "Look at this");
    Recorder::Next("device.pickPicture", {.text = ContentFolder() + "/pictures/icon_van.png"});
    Press("ADD A PICTURE");
    player.Steps(10);
    // The ticket needs the address of its picture, and this answer is held back until Release.
    // Meanwhile the player leaves the page and the account changes, but the ticket must still go
    // out.
    desk.Answer("attach", {.body = R"({"url":"https://a/b.jpg"})", .fault = Reply::ComesLate});
    Press("SEND");
    Press("back");
    Get<EventBase>().ACCOUNT_CHANGED.Invoke({});
    desk.Server.Release();
    // Checked again while stepping, so it is enough that the ticket is the newest request at one
    // moment.
    auto isThere = [&] {
        auto requests = desk.Server.Requests();
        return requests.back().body.find("Look at this") != std::string::npos;
    };
    StepUntil(isThere);
}

TEST_F(SupportLifeTest, ASecondTicketAboutTheSameLeadsToTheFirst)
{
    Task<> visit = Get<SupportOverlay>().ShowFaq();
    // Both rounds write from the same question. The desk numbers the tickets 1042 and 1043, and
    // the second one points back to the first.
    for (const char* text : {"It broke", "Again"}) {
        WaitFor("How can we help you?");
        Type("search", "damaged");
        Press("My house is damaged. What now?");
        WaitFor("Somebody has attacked your town.");
        // The first round has answered this already, so it may be missing in the second.
        if (Sees("Did this help you?"))
            Press("NO");
        Press("WRITE TO US");
        Type("message", text);
        Press("SEND");
        WaitFor("Your requests");
        Press("back");
        WaitFor("Somebody has attacked your town.");
        Press("back");
        WaitFor("1 found");
        PressBackKey(); // out of the search
    }
    Press("tickets");
    WaitFor("Request #1043");
    Press("Request #1043");
    WaitFor("We go on in request 1042");
    TapLink("We go on in request");
    WaitFor("It broke");
    Press("back");
    WaitFor("We go on in request 1042");
}

TEST_F(SupportLifeTest, NewsOfAMessageRefreshesWhatIsOpen)
{
    Task<> visit = Get<SupportOverlay>().ShowCreateTicket();
    WaitFor("SEND");
    Type("message", "It broke");
    Press("SEND");
    WaitFor("Your requests");
    // Counts the requests for an operation since the test began. There must be one for the page
    // that opens and exactly one more after the news.
    auto expectNews = [this](const std::string& operation) {
        auto isAskedFor = [&](int32_t times) {
            auto requests = desk.Server.Requests();
            return std::ranges::count_if(requests, [&](const auto& request) {
                return request.path.find(operation) != std::string::npos;
            }) == times;
        };
        StepUntil([&] { return isAskedFor(1); }); // when the page opens
        Get<UdpService>().SUPPORT_MESSAGE_CAME.Invoke(1);
        StepUntil([&] { return isAskedFor(2); }); // no time passes, so it doesn't look by itself
    };
    expectNews("ticket.list");
    Press("Request #1042");
    WaitFor("You, ");
    expectNews("ticket.messages");
}

TEST_F(SupportLifeTest, ATappedNotificationLeadsToItsTicket)
{
    Task<> visit = Get<SupportOverlay>().ShowCreateTicket();
    WaitFor("SEND");
    Type("message", "It broke");
    Press("SEND");
    WaitFor("Your requests");
    auto tap = [this](const char* data) {
        Get<NotificationsService>().NOTIFICATION_RESPONDED.Invoke("support.ticket", data);
    };
    tap(R"({"id":"ticket-1042"})");
    WaitFor("You, ");
    tap(R"({"id":"ticket-1042"})"); // is on the screen already
    player.Steps(20);
    // A single back reaches the list, so the second tap didn't put the same ticket on top of
    // itself.
    Press("back");
    WaitFor("Your requests");
    Press("quit");
    player.Steps(8);

    // Nothing is open now. A ticket that can't be loaded shows its error, and closing that must
    // not leave an empty overlay behind.
    desk.Answer("ticket.info", {.status = 500});
    tap(R"({"id":"ticket-1042"})");
    WaitFor("[500] Something went wrong on our side");
    Press("OK");
    player.Steps(8);
    EXPECT_FALSE(Get<SupportOverlay>().IsOpen());

    tap("{}"); // names none
    EXPECT_FALSE(Get<SupportOverlay>().IsOpen());

    tap(R"({"id":"ticket-1042"})");
    WaitFor("It broke");
    Type("message", "Again");
    // The desk takes the message, but its answer gets lost. So the player first reads of a
    // failure, and the draft is emptied once the message turns up in the ticket.
    desk.LoseAnswer("ticket.post");
    Press("send");
    WaitFor("We can't be reached right now. Please try again later.");
    Press("OK");
    StepUntil([this] { return Get<SupportTickets>().DraftFor("ticket-1042").text.empty(); });
    EXPECT_TRUE(Sees("Again")); // among the others
    // Opened from a notification, the ticket has no list below it, so back closes the support.
    Press("back");
    player.Steps(8);
    EXPECT_FALSE(Get<SupportOverlay>().IsOpen());
}

TEST_F(SupportLifeTest, ThePlayerMayGoOnWritingBeforeTheServerAnswers)
{
    Task<> visit = Get<SupportOverlay>().ShowCreateTicket();
    WaitFor("SEND");
    Type("message", "It broke");
    // This answer is held back while the player sends a longer text. When it comes, it must not
    // disturb the second ticket.
    desk.Answer("ticket.create", {.body = R"({"id":"ticket-1","issue":1})", .fault = Reply::ComesLate});
    Press("SEND");
    Press("back");
    visit = Get<SupportOverlay>().ShowCreateTicket();
    WaitFor("It broke");
    // Goes behind the draft, which is still there because the first sending hasn't been answered.
    Type("message", " again");
    Press("SEND");
    desk.Server.Release();
    WaitFor("Your requests");
    EXPECT_TRUE(Get<SupportTickets>().Draft().text.empty());

    // The first ticket got the prepared answer with issue 1, so the second is the first that the
    // desk numbers itself.
    Press("Request #1042"); // the ticket of the second message
    WaitFor("It broke again");
    Type("message", "Hello?");
    // Held back as well, until the player has begun another message.
    desk.Answer("ticket.post", {.status = 500, .fault = Reply::ComesLate});
    Press("send");
    Press("back");
    WaitFor("Your requests");
    Press("Request #1042");
    WaitFor("You, ");
    Type("message", "Please");
    desk.Server.Release();
    WaitFor("Hello?");
    Type("message", "?");
    // The refused "Hello?" returns on a line of its own before "Please". The last "?" goes in at
    // position 6, which is now right behind it.
    EXPECT_EQ(Get<SupportTickets>().DraftFor("ticket-1042").text, "Hello??\nPlease");
}

TEST_F(SupportLifeTest, TheSearchMakesRoomForALongAnswer)
{
    Input::Keyboard() = {.isVisible = true, .height = 600}; // leaves little of the page
    Task<> visit = Get<SupportOverlay>().ShowFaq();
    WaitFor("How can we help you?");
    Type("search", "dice");
    Press("How do I get more dice?");
    WaitFor("Did this help you?");
    EXPECT_TRUE(Sees("Type a word"));
    // A drag of 300 hides the search. One of 40 the other way isn't enough to bring it back, but
    // one of 300 is.
    player.Drag({360, 760}, {360, 1060});
    player.Steps(40);
    EXPECT_FALSE(Sees("Type a word"));
    player.Drag({360, 800}, {360, 760}); // a little way back
    player.Steps(40);
    EXPECT_FALSE(Sees("Type a word"));
    player.Drag({360, 1060}, {360, 760});
    player.Steps(40);
    EXPECT_TRUE(Sees("Type a word"));
}

TEST_F(SupportLifeTest, AFileThatIsNoPictureIsRefused)
{
    Task<> visit = Get<SupportOverlay>().ShowCreateTicket();
    WaitFor("ADD A PICTURE");
    // The device hands over whatever was chosen, here a text file, so the page has to look at the
    // content.
    Recorder::Next("device.pickPicture", {.text = ContentFolder() + "/pictures.txt"});
    Press("ADD A PICTURE");
    WaitFor("This file isn't a picture. Please choose another one.");
}

TEST(TicketWithMessages, TheNewestWordSaysWhetherItIsSolved)
{
    using enum MessageType;
    // Builds a new ticket with these messages, oldest first, and returns its outcome. For a Status
    // message, to is the number of the status that the ticket changes to.
    auto outcomeOf = [](std::vector<std::pair<MessageType, int32_t>> messages) {
        TicketWithMessages ticket;
        ticket.status = TicketStatus::New;
        for (auto [type, to] : messages) {
            MessageRole role = type == MessageType::Message ? MessageRole::User : MessageRole::System;
            ticket.messages.push_back({.text = ToJson(ServiceMessage{.to = to}), .role = role, .type = type});
        }
        return ticket.Outcome();
    };
    EXPECT_EQ(outcomeOf({{MessageType::Message, 0}}), TicketStatus::New);
    // 6 is solved, 7 is closed and 2 is open. What comes later counts more: a message after 6
    // opens the ticket again, and so does ReOpen after a rating, which closes it. A message alone
    // leaves a new ticket new.
    EXPECT_EQ(outcomeOf({{Status, 6}}), TicketStatus::Solved);
    EXPECT_EQ(outcomeOf({{Status, 6}, {MessageType::Message, 0}}), TicketStatus::Open);
    EXPECT_EQ(outcomeOf({{Status, 7}}), TicketStatus::Closed);
    EXPECT_EQ(outcomeOf({{Status, 7}, {Status, 2}}), TicketStatus::Open);
    EXPECT_EQ(outcomeOf({{MessageType::Rating, 0}}), TicketStatus::Closed);
    EXPECT_EQ(outcomeOf({{MessageType::Rating, 0}, {ReOpen, 0}}), TicketStatus::Open);

    // A rating on the ticket itself closes it, though its newest message says solved.
    TicketWithMessages rated;
    rated.rating = 4;
    rated.messages.push_back({.text = ToJson(ServiceMessage{.to = 6}), .type = Status});
    EXPECT_EQ(rated.Outcome(), TicketStatus::Closed);
}

TEST_F(SupportLifeTest, TellsOthersWhatItDoes)
{
    auto& overlay = Get<SupportOverlay>();
    // The events are written down in order, so the comparison at the end also shows that none came
    // twice.
    std::string told;
    overlay.OPENED.Add(&overlay, [&] { told += "open "; });
    overlay.CLOSED.Add(&overlay, [&] { told += "closed "; });
    overlay.FAQ_READY.Add(&overlay, [&](int32_t unread) { told += fmt::format("{} unread ", unread); });
    overlay.SUPPORT_ERROR.Add(&overlay,
        [&](std::string_view name, const Map<String, String>& texts, const Map<String, int64_t>& numbers) {
            told += fmt::format("{} {} {}", name, texts.Get("Type"), numbers.Get("ServerError"));
        });
    EXPECT_FALSE(Finish(overlay.InitFaq()).IsError());
    EXPECT_EQ(told, "0 unread ");
    Task<> visit = overlay.ShowCreateTicket();
    WaitFor("SEND");
    Press("back");
    StepUntil([&] { return visit.IsDone(); }, frameSeconds);
    // The overlay adds the name SupportError itself; the texts and numbers go through unchanged.
    overlay.SendErrorEvent({{"Type", "Emoji"}}, {{"ServerError", 404}});
    EXPECT_EQ(told, "0 unread open closed SupportError Emoji 404");
}

TEST_F(SupportLifeTest, AFilledFieldStillSaysWhatItIsFor)
{
    Task<> visit = Get<SupportOverlay>().ShowCreateTicket();
    WaitFor("SEND");
    EXPECT_TRUE(Sees("What happened?"));
    Type("message", "😢");
    // The label must stay when the field is filled, unlike a hint that gives way to the text.
    EXPECT_TRUE(Sees("What happened?"));
    Press("SEND");
    WaitFor("Your requests");
    Press("Request #1042");
    WaitFor("You, ");
    // Other messages may be on the page too, so the largest size is taken. The one that is just an
    // emoji must be shown at more than 100.
    float largest = 0;
    for (SceneObject* root : SceneRoots()) {
        for (const Ref<MessageView>& message : root->FindAllBelow<MessageView>())
            largest = std::max(largest, message->words->Format().size);
    }
    EXPECT_GT(largest, 100) << "a feeling without words";
}
