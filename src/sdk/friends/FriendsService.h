#pragma once

#include "sdk/friends/FriendsRequests.h"
#include "sdk/gameservices/GameService.h"

namespace ZandorraSDK {

// The player's friends in all games of the maker, and those who want to be:
//
//     auto answer = co_await _friends->GetRequestsList({.Limit = 50});
//     for (const FriendInfo& player : answer.Data->Friends)
//         co_await _friends->AcceptRequest({player.ZID, player.UID});
class FriendsService final : public GameService<FriendsError> {
public:
    FriendsService() : GameService({"Friends", "1.0.0", &KitHosts::Friends}) {}

    // As they were at the last start.
    const String& ReferralCode() const { return _data.ReferralCode; }
    int64_t FriendsCount() const { return _data.Count.Friends; }
    int64_t RequestsCount() const { return _data.Count.Requests; }

    Post<FriendsGetListRequest, FriendsListResponse> GetFriends{this, "friends", "GetFriends"};
    Post<FriendsIdRequest> Unfriend{this, "unfriend", "Unfriend"};
    Post<FriendsSyncFbRequest, FriendsListResponse> SyncFbFriends{this, "sync.facebook", "SyncFB"};

    Post<FriendsListRequest, FriendsListResponse> GetSuggestedFriends{
        this, "recommendations", "GetSuggested"};
    Post<FriendsIdRequest> SkipSuggestion{this, "cancel", "SkipSuggestion"};

    // A code that doesn't count is no error: the answer's `Result` tells why.
    Post<FriendsApplyReferralCodeRequest, FriendsApplyReferralCodeResponse> ApplyReferralCode{
        this, "code", "ApplyReferralCode"};

    Post<FriendsListRequest, FriendsListResponse> GetRequestsList{this, "requests", "GetRequests"};
    Post<FriendsIdRequest, FriendsResultResponse> SendRequest{this, "request", "SendRequest"};
    Post<FriendsIdRequest> AcceptRequest{this, "accept", "AcceptRequest"};
    Post<FriendsIdRequest> RejectRequest{this, "reject", "RejectRequest"};

    Post<FriendsListRequest, FriendsListResponse> GetBlockedList{this, "blocked", "GetBlocked"};
    Post<FriendsIdRequest> Block{this, "block", "Block"};
    Post<FriendsIdRequest> Unblock{this, "unblock", "Unblock"};

protected:
    Task<GameResult> PostInit() override;
    void ResetService() override;

private:
    Get<FriendsInitResponse> GetInitData{this, "init", "Init"};

    FriendsInitResponse _data;
    int64_t _userId = 0; // whose it is
};

}
