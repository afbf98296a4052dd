#include "engine/assets/ContentFolder.h"
#include "engine/platform/Input.h"
#include "engine/services/Recorder.h"
#include "engine/testing/TestDriver.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "sdk/account/AccountTest.h"
#include "sdk/overlay/ActionText.h"
#include "sdk/support/overlay/SupportOverlay.h"
#include "services/HelpDeskService.h"

using namespace ZandorraSDK;
using testing::Contains, testing::HasSubstr, testing::Not;

namespace {

using Reply = LocalServer::Reply;

// Does everything by touches and keys.
class SupportLifeTest : public AccountTest {
protected:
    void SetUp() override
    {
        overlay = nullptr;   // the game's own
        analytics = nullptr; // the same
        SceneObject::Create("events")->Add<EventSystem>();
        Begin();
    }

    // The game as it begins after it was ended.
    void Begin()
    {
        Restart();
        ZandorraSettings& settings = Get<ZandorraSettings>();
        settings.Test.Support = settings.Test.Attachments = desk.Url();
        EXPECT_TRUE(Finish(account->Init()).IsSucceed());
    }

    bool Sees(const std::string& words)
    {
        return std::ranges::any_of(player.VisibleTexts(),
            [&](const std::string& text) { return text.find(words) != std::string::npos; });
    }
    void WaitFor(const std::string& text)
    try {
        StepUntil([&] { return Sees(text); }, frameSeconds);
        player.Steps(8); // until it stands still
    } catch (const std::exception& error) {
        throw std::runtime_error(fmt::format(
            "{}: '{}' among {}", error.what(), text, testing::PrintToString(player.VisibleTexts())));
    }
    void Press(const std::string& what)
    {
        if (!player.Press(what))
            throw std::runtime_error(what + " can't be pressed");
        player.Steps(8);
    }
    void PressBackKey()
    {
        Input::InjectKey(Key::Escape, true);
        Input::InjectKey(Key::Escape, false);
        player.Steps(8);
    }
    void Type(const std::string& field, const std::string& text)
    {
        Press(field);
        Input::InjectText(text);
        player.Steps(2);
    }
    void TapLink(const std::string& words)
    {
        for (const Ref<Canvas>& canvas : FindCanvases()) {
            for (const Ref<ActionText>& text : canvas->Object()->FindAllBelow<ActionText>(true)) {
                const auto& characters = text->Layout().Characters();
                auto link = std::ranges::find_if(characters, [](const auto& one) { return one.link >= 0; });
                if (text->GetText().find(words) == std::string::npos || link == characters.end())
                    continue;
                Rect cursor = text->Layout().CursorAt(int32_t(link - characters.begin()) + 2);
                player.Tap(UiToScreen(text->GetTransform()->ToWorld({cursor.Center(), 0})));
                return player.Steps(8);
            }
        }
        throw std::runtime_error("there is no link " + words);
    }
    static std::vector<Ref<Canvas>> FindCanvases()
    {
        std::vector<Ref<Canvas>> canvases;
        for (SceneObject* root : SceneRoots()) {
            if (Ref<Canvas> canvas = root->Get<Canvas>())
                canvases.push_back(canvas);
        }
        return canvases;
    }

    static constexpr float frameSeconds = 0.05f;
    HelpDeskService desk{[this](const std::string& token) { return server.PlayerOf(token); }};
    TestDriver player{runtime, frameSeconds};
};

class SupportWaysTest : public SupportLifeTest {
protected:
    void Write(const std::string& text)
    {
        Type("message", text);
        Press("SEND");
        WaitFor("Your requests");
    }
};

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

TEST_P(SupportMishapsTest, FromAQuestionToItsSolution)
{
    Task<> visit = Get<SupportOverlay>().ShowFaq();
    WaitFor("How can we help you?");
    Type("search", "DICE");
    Press("How do I get more dice?");
    WaitFor("Did this help you?");
    Press("picture");
    EXPECT_FALSE(player.Press("yes")) << "the picture covers it";
    PressBackKey();
    TapLink("What are cards?");
    WaitFor("What are cards for?");
    Press("back");
    WaitFor("How do I get more dice?");
    Press("NO");
    Press("WRITE TO US");
    Press("SEND");
    EXPECT_TRUE(Sees("Please write a few words first."));
    Type("message", "They are all gone.\nAll! 😢");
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
    EXPECT_TRUE(visit.IsDone());
    EXPECT_THAT(player.VisibleTexts(), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Support, SupportMishapsTest,
    testing::Values(Mishap{},
        Mishap{{.fault = Reply::HangsUp}, "The support can't be reached now. Please try again later."},
        Mishap{{.status = 503}, "[503] The support has a problem. Please try again later."},
        Mishap{{.status = 400, .body = R"({"code":7,"msg":"Nora is on holiday"})"}, "Nora is on holiday"},
        Mishap{{.body = "<html>"}, "The support has a problem. Please try again later."}));

TEST_F(SupportWaysTest, EndAtOnceWithoutAServerAndAtTheTicketsWithoutQuestions)
{
    desk.Answer("support.init", {.status = 500});
    Task<> visit = Get<SupportOverlay>().ShowFaq();
    WaitFor("[500] The support has a problem");
    Press("OK");
    player.Steps(8);
    EXPECT_TRUE(visit.IsDone());

    desk.Answer("faq", {.status = 500});
    visit = Get<SupportOverlay>().ShowFaq();
    WaitFor("[500] The support has a problem");
    Press("OK");
    WaitFor("Write to us?");
    Press("back");
    player.Steps(8);
    EXPECT_TRUE(visit.IsDone());
}

TEST_F(SupportWaysTest, AServerThatKeepsSilentHoldsNobody)
{
    Task<> visit = Get<SupportOverlay>().ShowCreateTicket();
    WaitFor("SEND");
    Type("message", "Hello");
    desk.Answer("ticket.create", {.fault = Reply::KeepsSilent});
    Press("SEND");
    Press("back");
    player.Steps(8);
    EXPECT_TRUE(visit.IsDone());
    visit = Get<SupportOverlay>().ShowCreateTicket();
    WaitFor("Hello"); // is still there
}

TEST_F(SupportWaysTest, ASecondTicketAboutTheSameLeadsToTheFirst)
{
    Task<> visit = Get<SupportOverlay>().ShowFaq();
    for (const char* text : {"It broke", "Again"}) {
        WaitFor("How can we help you?");
        Type("search", "damaged");
        Press("My house is damaged. What now?");
        WaitFor("Somebody has attacked your town.");
        if (Sees("Did this help you?"))
            Press("NO");
        Press("WRITE TO US");
        Write(text);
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

TEST_F(SupportWaysTest, AFileThatIsNoPictureIsRefused)
{
    Task<> visit = Get<SupportOverlay>().ShowCreateTicket();
    WaitFor("ADD A PICTURE");
    Recorder::Next("device.pickPicture", {.text = ContentFolder() + "/pictures.txt"});
    Press("ADD A PICTURE");
    WaitFor("This file is no picture. Please choose another one.");
}

TEST(TicketWithMessages, TheNewestWordSaysWhetherItIsSolved)
{
    using enum MessageType;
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
    EXPECT_EQ(outcomeOf({{Status, 6}}), TicketStatus::Solved);
    EXPECT_EQ(outcomeOf({{Status, 6}, {MessageType::Message, 0}}), TicketStatus::Open);
    EXPECT_EQ(outcomeOf({{Status, 7}}), TicketStatus::Closed);
    EXPECT_EQ(outcomeOf({{Status, 7}, {Status, 2}}), TicketStatus::Open);
    EXPECT_EQ(outcomeOf({{MessageType::Rating, 0}}), TicketStatus::Closed);
    EXPECT_EQ(outcomeOf({{MessageType::Rating, 0}, {ReOpen, 0}}), TicketStatus::Open);
}
