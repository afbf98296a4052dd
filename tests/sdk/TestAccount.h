/*
 * Answers the questions of IZandorraIdService from a few public fields, or with fixed values. The
 * getters read the fields at each call, so a test can change an account that is already installed.
 */
#pragma once

#include "base/Ref.h"
#include "sdk/account/IZandorraIdService.h"

namespace ZandorraSDK {

// An account as a test wants it:
//
//     auto account = std::make_shared<TestAccount>();
//     context.Install<IZandorraIdService>(account);
//     auto& logs = Install<ServerLogs>(); // one that knows it
//     account->UserId = 5;
class TestAccount : public Tracked, public IZandorraIdService {
public:
    // With 0 there is no account yet; ServerLogs, for one, holds its lines back until this
    // changes. Both kinds of id answer with this number.
    int64_t UserId = 0;
    int32_t CreateTime = 0;
    String KitToken = "dG9rZW4=";
    Secret GameToken = "game token";

    String Token() const override { return KitToken; }
    Secret JsonWebToken() const override { return GameToken; }
    String CountryCode() const override { return "DE"; }
    int64_t GetAccountId() const override { return UserId; }
    int64_t GetAccountInternalUserId() const override { return UserId; }
    int32_t GetAccountCreateTimestamp() const override { return CreateTime; }
    int32_t GetAccountLoginTimestamp() const override { return 0; }
    int32_t GetAccountRegistrationPlatform() const override { return 0; }
    uint32_t GetAverageSessionTime() const override { return 0; }
    String GetTrafficType() const override { return {}; }
    String GetMediaCampaign() const override { return {}; }
    String GetMediaSource() const override { return {}; }
};

}
