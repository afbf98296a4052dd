#pragma once

#include "game/items/Reward.h"
#include "server/states/StateKeeper.h"
#include "shared/profile/Cards.h"

namespace ZandorraSDK {
class INtpTimer;
class PlayerPrefsFile;
}

namespace Game {

class AnyWindowData;
class FeatureManager;
class GameBoosterManager;
class GameBubbleNotificationManager;
class GameItemsManager;
class GameMissionsProcessor;
class GameNotifyManager;
class GameSettingsManager;
class GameStateManager;
class IPlayerFilters;
class InventoryManager;
class ProfileServer;
class RpcManager;
class WindowsManager;
class WindowsQueueManager;
class ZandorraSegmentationManager;

struct DrawnCard {
    Profile::CardItemDto Card;
    bool IsNew = false; // the player has got stars for a card that isn't
};

// A pack's cards come first, then those that a booster has added.
struct OpenedPack {
    std::vector<DrawnCard> Cards;
    int32_t BoosterCards = 0;
};

enum class SafeState { CanOpen, NeedsStars, Locked };

// The player's album. Packs fill it, and the profile service draws the same cards. All that it pays is owed
// to the player at once, and the windows bring it to its counters. Without services the next season's album
// begins when this one is full, or after three weeks.
class GameCardsManager : public StateKeeper<Profile::CardsState, StateFile::Cards> {
public:
    Event<int32_t> ON_CARDS_RECEIVED; // with the number of cards in a pack

    const State* GetState() const override { return &_rules.GetState(); }
    bool IsCompleted() const override;

    const Profile::CardsConfig& Config() const { return _rules.GetConfig(); }
    int32_t GetCardCount(const String& cardKey) const { return _rules.GetCardsCount(cardKey); }
    bool IsFull(const Profile::CardSetDto& set) const { return _rules.IsFull(set); }
    Rewards GetSetRewards(const String& setKey) const;
    Rewards GetCompleteRewards() const;

    // Returns the pack's settings, which are empty for an unknown pack.
    const Profile::CardPackDto& FindPack(const Item& pack) const;

    bool CanOpen(const Item& pack) const; // false for a pack of another season

    // Takes the pack away and returns its cards. Returns nothing if the player has no such pack.
    OpenedPack OpenPack(const Item& pack);
    OpenedPack OpenCheatPack(); // for developers: all cards that are missing

    bool IsIntroCompleted() const { return GetState()->Complete.IntroRewardClaimed; }
    Rewards CompleteIntro(); // pays once for each album

    // The safes, which sell their content for the stars of repeated cards.
    SafeState GetSafeState(const Profile::CardRepeatsSafeItemDto& safe) const;
    Rewards OpenSafe(const String& safeKey);
    ItemDefinitionList GetSkipPrice(const String& safeKey) const;
    bool SkipCooldown(const String& safeKey);

    // Returns whether the season has ended since the last call, or since the album came. Until the next
    // one begins, the service sends the old album again, or none.
    bool NoticeEnd();
    Task<> UpdateState(); // from the service, where a new season may have begun

    // Returns whether the same album has begun anew, and the player hasn't been told of it yet. From then on
    // the player has.
    bool TakeRepeatableTooltip();

protected:
    void Initialize() override;

private:
    void OnBegin(State newest) override;
    void Restore() override;
    std::function<std::string()> Text() const override;

    const Profile::CardCollectionSegmentDto& FindSegment(const State& state) const;
    const Profile::CardCollectionDto* FindAlbum(const State& state) const;
    void KeepTime();
    const Profile::CardCollectionDto* FindNextSeason() const;
    bool TryBeginNextSeason();
    std::vector<DrawnCard> MarkNew(const List<String>& drawnKeys) const;
    void AddCelebration(std::vector<AnyWindowData>& windows);
    Routine IntroduceAlbum();
    void CountSafes();
    int64_t Now() const;
    String RepeatableTooltipValue() const;

    Profile::CardsManager _rules;
    bool _hasNewCards = false; // since all was celebrated
    bool _isOver = false;      // packs wait for the next season's album
    int64_t _lastLook = 0;     // at the season's end, in Unix seconds

    Inject<FeatureManager> _features{this};
    Inject<GameBoosterManager> _boosters{this};
    Inject<GameBubbleNotificationManager> _badges{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameMissionsProcessor> _processor{this};
    Inject<GameNotifyManager> _notify{this};
    Inject<GameSettingsManager> _settings{this};
    Inject<GameStateManager> _states{this};
    Inject<INtpTimer> _clock{this};
    Inject<InventoryManager> _inventory{this};
    Inject<IPlayerFilters> _filters{this};
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<RpcManager> _rpc{this};
    Inject<WindowsManager> _windows{this};
    Inject<WindowsQueueManager> _queue{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
};

}
