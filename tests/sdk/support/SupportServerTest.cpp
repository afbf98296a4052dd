/*
 * Checks what the requests of the support server carry: whose token, which address and which body.
 * The web is faked: unless a test puts in another fake, a query is kept in last and answered with
 * an empty object. Requests go out when runtime.Step lets the waiting work run, so a test calls
 * the server, steps, and then reads last.
 */
#include "sdk/support/SupportServer.h"

#include "base/Text.h"
#include "engine/net/WebRequest.h"
#include "sdk/KitTest.h"
#include "sdk/TestAccount.h"

using namespace ZandorraSDK;

namespace {

class SupportServerTest : public KitTest {
protected:
    SupportServerTest()
    {
        settings.Test.Support = "https://help.example/support/";
        settings.Test.Attachments = "https://pictures.example/";
        settings.ApplicationId = 12;
        Web::Fake([this](const WebQuery& query) {
            last = query;
            return WebAnswer::Of(200, "{}");
        });
    }

    // Members are built in this order, so the account is already installed when the server is
    // made.
    std::shared_ptr<TestAccount> account = InstallAccount();
    SupportServer& server = Install<SupportServer>();
    WebQuery last;

private:
    std::shared_ptr<TestAccount> InstallAccount()
    {
        auto installed = std::make_shared<TestAccount>();
        context.Install<IZandorraIdService>(installed);
        return installed;
    }
};

}

TEST_F(SupportServerTest, OnlyItsOwnHostsLearnWhoAsks)
{
    const std::string token = "Token " + account->Token();
    for (const char* own :
        {"https://help.example/support/photo.png", "https://pictures.example/attach/1.jpg"}) {
        WebQuery query = server.ImageQuery(own);
        EXPECT_EQ(*query.headers.Find("Authorization"), token) << own;
    }
    // Two of these only resemble an own address. In the first the host goes on after the known
    // name, and in the last the part before the @ is a user name, so the host is evil.org.
    for (const char* other : {"https://help.example.evil.org/support/photo.png",
             "http://elsewhere.example/1.png", "https://pictures.example@evil.org/1.png"}) {
        WebQuery query = server.ImageQuery(other);
        EXPECT_EQ(query.headers.begin(), query.headers.end()) << other;
        EXPECT_TRUE(query.httpsOnly) << other;
    }
    server.LoadFaq("https://elsewhere.example/faq.json");
    runtime.Step();
    EXPECT_FALSE(last.headers.Find("Authorization"));
    // Without https nothing is sent, so last still holds the query before.
    server.LoadFaq("http://unsafe.example/faq.json");
    runtime.Step();
    EXPECT_EQ(last.url, "https://elsewhere.example/faq.json");
}

TEST_F(SupportServerTest, NobodyGetsTheTicketsOfWhoPlayedBefore)
{
    Web::Fake([](const WebQuery&) { return WebAnswer::Of(200, R"([{"id":"a"}])"); });
    auto own = server.GetTickets();
    runtime.Step();
    EXPECT_EQ(own.Result().data.Count(), 1);

    auto others = server.GetTickets();
    // The account changes while the answer is on its way. The list must then end as an error
    // without data, so that it can't be shown to the new player.
    ++account->UserId;
    runtime.Step();
    EXPECT_TRUE(others.Result().IsError());
    EXPECT_TRUE(others.Result().data.empty());
}

TEST_F(SupportServerTest, WhoHasWrittenSendsItThoughSomebodyElsePlaysWhenThePicturesAreThere)
{
    Completion<ServerResponse<List<String>>> pictures;
    server.CreateTicket({.message = "Hi"}, "5f", pictures.GetTask());
    // exchange puts in another token and returns the one from the time of writing. The pictures
    // come after that, and the ticket still goes out under the old token.
    const std::string token = "Token " + std::exchange(account->KitToken, "bmV4dA==");
    pictures.Set({{}, {"https://pictures.example/1.jpg"}});
    runtime.Step();
    EXPECT_EQ(*last.headers.Find("Authorization"), token);
    EXPECT_THAT(std::string(ByteView(last.body).Text()),
        testing::HasSubstr(R"("attachment":["https://pictures.example/1.jpg"])"));
}

TEST_F(SupportServerTest, SpeaksAsTheServerExpects)
{
    Completion<ServerResponse<List<String>>> none;
    // Set already, so a message without pictures has nothing to wait for.
    none.Set({});
    // The server is called while the argument is being made, so its request is waiting when Step
    // runs. The host is cut off at the last /v3/.
    auto sent = [&](const auto&) {
        runtime.Step();
        return last.url.substr(last.url.rfind("/v3/")) + " " + std::string(ByteView(last.body).Text());
    };
    EXPECT_THAT(sent(server.Init()),
        testing::MatchesRegex(
            R"(/v3/support.init \{"app_id":"12","platform":1,"timestamp":[0-9]+,"language":"en"\})"));
    EXPECT_EQ(sent(server.SendMessage({.ticketId = "t", .message = "Hi"}, none.GetTask())),
        R"(/v3/ticket.post?app_id=12 {"ticket_id":"t","message":"Hi","type":1})");
    std::string created =
        sent(server.CreateTicket({.type = TicketType::Gameplay, .message = "Hi"}, "5f", none.GetTask()));
    EXPECT_THAT(created, testing::HasSubstr(R"("message":"Hi","attachment":[]})"));
    EXPECT_THAT(created, testing::HasSubstr(R"("type":3)"));
    // The type must also stand inside ed. The body is parsed for that, because a search for the
    // words can't tell where they stand.
    EXPECT_EQ(Json::Parse(created.substr(created.find('{')))["ed"]["type"].As<int32_t>(), 3);

    // The name is escaped to remain one part of the path: # becomes %23, a space %20 and / %2F.
    // The two bytes are the whole body, without a wrapper.
    server.UploadImage("#1 / me", {1, 2});
    runtime.Step();
    EXPECT_THAT(last.url, testing::StartsWith("https://pictures.example/attach/%231%20%2F%20me-"));
    EXPECT_EQ(last.body.size(), 2);
}
