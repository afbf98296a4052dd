/*
 * Runs the SDK's account code in a real `Context` against a local `AccountService`, while the
 * player, the shop, the analytics and the progress listener are played by simple doubles. The
 * fixture owns the doubles and the server and hands the doubles to every new game through
 * `Others`, so they outlive a `Restart()` while the game's own services don't. A test prepares the
 * doubles or the server, drives `account` or `requests` with `Finish`, and then compares `asked`,
 * `told`, `changes` or `OnDisk()`. References got from one game are dead after the next
 * `Restart()` or `Begin()`.
 */
#pragma once

#include "base/Text.h"
#include "sdk/KitTest.h"
#include "sdk/account/AccountRequests.h"
#include "sdk/account/IAccountOverlay.h"
#include "sdk/account/ZandorraIdService.h"
#include "sdk/core/IAnalyticsService.h"
#include "sdk/events/EventBase.h"
#include "services/AccountService.h"

namespace ZandorraSDK {

// A player at the overlay, who gives the same answer to every question.
class TestOverlay final : public Tracked, public IAccountOverlay {
public:
    bool isOpen = true;
    bool agrees = true;
    int retries = 0; // so often he tries again
    std::vector<std::string> asked;

    bool IsOpen() const override { return isOpen; }
    Task<bool> AskToRetry() override
    {
        asked.push_back("retry");
        // Compares the value before it is lowered: with `retries` at 1 the first question gets a
        // yes and the second a no. The count then goes on below zero, so a test that wants another
        // yes has to set it anew.
        co_return retries-- > 0;
    }
    Task<bool> AskToContinue(std::string warning) override
    {
        // Keeps only the kind of question, so that tests don't depend on the whole wording. A
        // warning without the word `purchase` counts as `guest`.
        return Ask(warning.find("purchase") != std::string::npos ? "purchase" : "guest");
    }
    Task<bool> AskToSync(SyncAccountData data) override
    {
        return Ask(data.email + (data.isUpgrade ? " upgrade " : " ") + data.progress.userName);
    }
    Task<bool> WaitUnlessTapped(TaskEnd login) override
    {
        // Waits for the end of the login in either case, so even a player who cancels answers only
        // after it. Nothing is added to `asked`.
        co_await login;
        co_return agrees;
    }
    Task<bool> ShowFastAuth(AuthLinkToken linkToken) override
    {
        return Ask("sign in with " + linkToken.value);
    }

private:
    // Takes the text by value, because the callers return the task at once and their temporary
    // strings end with them, while the coroutine keeps its own copy.
    Task<bool> Ask(std::string question)
    {
        asked.push_back(std::move(question));
        co_return agrees;
    }
};

class TestShop final : public Tracked, public IPurchasePlugin {
public:
    bool hasPendingPurchase = false;
    bool HasPendingPurchase() const override { return hasPendingPurchase; }
};

class TestProgress final : public Tracked, public ITwoStepRegistrationListener {
public:
    int failures = 0;

    Task<std::optional<CustomUserProgress>> OnUserProgressRequired(Secret) override
    {
        // With `failures` at 2 the first two calls bring no progress and the third brings `level
        // 5`.
        if (failures-- > 0)
            co_return std::nullopt;
        co_return CustomUserProgress{.userName = "level 5"};
    }
};

// Notes what it is told.
class AnalyticsNotes final : public Tracked, public IAnalyticsService {
public:
    std::vector<std::string> told;

    void SendEvent(std::string_view name, const CustomParams& params, bool) override
    {
        // Makes one line of an event: its name, the text values without their keys, then the
        // numbers with keys, as in `ZIDError auth facebook Error=7`. The last argument leaves no
        // trace.
        std::string line(name);
        for (const auto& [key, value] : params.mapString)
            line += " " + value;
        for (const auto& [key, value] : params.mapLong)
            line += fmt::format(" {}={}", key, value);
        told.push_back(line);
    }
    void AppOpen() override { told.push_back("AppOpen"); }
    void Install() override { told.push_back("Install"); }
    void SetAbInfo(int32_t, int32_t) override {}
    void SetEventsBlocked(bool isBlocked) override { told.push_back(isBlocked ? "block" : "unblock"); }
    void RestartSessionIfNecessary() override { told.push_back("session"); }
    void ClearAccountData() override { told.push_back("clear"); }
    void StartLastActiveTimeUpdater() override {}
};

// The game on a device with a player and an account server. `context` is another program on the same device,
// which sees only what is really on the disk.
class AccountTest : public KitTest {
protected:
    // Runs before the members of derived fixtures are set up, so these may already call `Get`, as
    // `settings` and `idAnalytics` do.
    AccountTest() { Restart(); }

    // The game as it begins after it was ended.
    void Restart()
    {
        // The old game has to be gone before the new one is made, so that two games never work on
        // the same files at once.
        game.reset();
        game = std::make_unique<Context>();
        game->Install<KitExtension>();
        game->Install(std::make_unique<Others>(*this));
        game->Initialize();
        // Must come before `Init()`, which already asks the server.
        Get<ZandorraSettings>().Test.Account = server.Url();
        account = &Get<ZandorraIdService>();
        requests = &Get<AccountRequests>();
        // `EventBase` belongs to the game, so each new game needs its listeners again. `changes`
        // isn't emptied here and goes on over a restart.
        Get<EventBase>().ACCOUNT_CHANGED.Add(
            &*account, [this](const String& token) { Tell("account", token); });
        Get<EventBase>().TOKEN_CHANGED.Add(&*account, [this](const String& token) { Tell("token", token); });
    }
    // Starts the game up to the open overlay.
    void Begin()
    {
        Restart();
        EXPECT_TRUE(Finish(account->Init()).IsSucceed());
        Get<EventBase>().OVERLAY_OPENED.Invoke();
    }

    template <class T> T& Get() { return *game->Get<T>(); }

    ZandorraIdLocalData OnDisk()
    {
        // When nothing can be read, the result is empty data, in which `account` holds no stored
        // player.
        const KitFile file{"", "zandorra/zandorraid-test.data", &KitPasswords::Core};
        return context.Get<KitFiles>()->Read<ZandorraIdLocalData>(file).value_or(ZandorraIdLocalData());
    }

    // By e-mail, with all that a player does for it.
    SwitchResponse SignIn(const std::string& email, AuthLinkToken linkToken = {})
    {
        // The answer to the e-mail brings the `requestId` that has to go along with the code, so
        // the order is fixed.
        auto code = Finish(requests->SubmitEmail(email, linkToken));
        return Finish(requests->SubmitCode(code.data.requestId, server.LastCode()));
    }

    // The server has done what was asked, but its answer waits for `server.server.Release()`.
    template <class T> Task<T> AnswerLate(const std::function<Task<T>()>& request)
    {
        server.NextFault = LocalServer::Reply::ComesLate;
        Task<T> task = request();
        // The server takes the fault back once a request has used it up. `request` must therefore
        // really send something, or the loop has nothing to end it.
        while (server.NextFault != LocalServer::Reply::None)
            runtime.Step();
        return task;
    }

    std::string LastPath() const { return server.server.Requests().back().path; }

    AccountService server;
    std::shared_ptr<TestOverlay> overlay = std::make_shared<TestOverlay>();
    std::shared_ptr<TestShop> shop = std::make_shared<TestShop>();
    std::shared_ptr<AnalyticsNotes> analytics = std::make_shared<AnalyticsNotes>();
    std::shared_ptr<TestProgress> progress; // none in most games
    std::vector<std::string> changes;       // what the other services hear of the account

    // Declared after the server, the doubles and `changes`, so it is destroyed before them and its
    // listeners can't reach a `changes` that is already gone.
    std::unique_ptr<Context> game;
    ZandorraIdService* account = nullptr;
    AccountRequests* requests = nullptr;

private:
    struct Others : IExtension {
        explicit Others(AccountTest& test) : test(test) {}
        void Extend(IContext& context) override
        {
            context.Install<IAccountOverlay>(test.overlay);
            context.Install<IPurchasePlugin>(test.shop);
            context.Install<IAnalyticsService>(test.analytics);
            context.Install<ITwoStepRegistrationListener>(test.progress);
        }
        AccountTest& test;
    };

    void Tell(const char* what, const String& token)
    {
        // A null token is noted as `no account` or `no token`; otherwise only the kind is noted,
        // not the token itself.
        changes.push_back(token.IsNull() ? fmt::format("no {}", what) : what);
    }
};

}
