#include "app/kit/FeatureManager.h"
#include "game/ads/AdAidWindow.h"
#include "game/ads/AdsManager.h"
#include "game/calendar/CalendarWindow.h"
#include "game/calendar/GameCalendarManager.h"
#include "game/cards/AlbumCelebrations.h"
#include "game/cards/GameCardsManager.h"
#include "game/challenges/ChallengeTasksWindow.h"
#include "game/challenges/GameChallengeTasksManager.h"
#include "game/gifts/GameGiftManager.h"
#include "game/gifts/GiftLetterWindow.h"
#include "game/items/InventoryManager.h"
#include "game/journal/GameJournalManager.h"
#include "game/journal/JournalPopup.h"
#include "game/lobby/HudItems.h"
#include "game/piggypath/PiggyPathWindow.h"
#include "game/queue/OfferAggregators.h"
#include "game/queue/WindowsQueueManager.h"
#include "game/rewards/RewardKind.h"
#include "game/shop/ShopPurchaseResultPopup.h"
#include "game/shop/ZandorraIapManager.h"
#include "game/thimbles/GameThimblesManager.h"
#include "game/thimbles/ThimblesPopups.h"
#include "game/tournament/TournamentWindow.h"
#include "game/tournament/TourneysManager.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/time/INtpTimer.h"
#include "server/settings/GameSettingsManager.h"

namespace Game {

namespace {

class AdAidAggregator : public BaseAggregator {
    void Aggregate() override
    {
        constexpr std::string_view placement = OfferPlacement::BoardRewardPopup;
        if (auto offer = _ads->FindOffer(placement))
            AddWindow(AdAidWindowData{.Offer = offer, .From = From(placement)}).AutoStart = true;
    }

    Inject<AdsManager> _ads{this};
};

class AlbumIntroAggregator : public BaseAggregator {
    void Aggregate() override
    {
        bool hasAlbum = _features->IsFeatureAvailable(FeatureType::Collections) == FeatureStatus::Available;
        if (hasAlbum && !_cards->IsIntroCompleted())
            AddWindow(AlbumIntroWindowData{}).AutoStart = true;
    }

    Inject<FeatureManager> _features{this};
    Inject<GameCardsManager> _cards{this};
};

// Card packs or chests that the player hasn't opened yet. One of another season waits for it.
template <ItemType type> class PresentsAggregator : public BaseAggregator {
    void Aggregate() override
    {
        const RewardKind& kind = *RewardKind::Of(type);
        for (const auto& item : _inventory->GetItems()) {
            if (GetItemType(item->Template) == type && kind.CanOpen(*_game, item->Template))
                AddWindow(kind.Window(item->Template)).AutoStart = true;
        }
    }

    Inject<IContext> _game{this};
    Inject<InventoryManager> _inventory{this};
};

class CalendarAggregator : public BaseAggregator {
    void Aggregate() override
    {
        if (_calendar->HasUncollectedDay())
            AddWindow(CalendarWindowData{}).AutoStart = true;
    }

    Inject<GameCalendarManager> _calendar{this};
};

class ChallengeTasksAggregator : public BaseAggregator {
    void Aggregate() override
    {
        for (const auto& challenge : _challenges->GetChallenges()) {
            if (!_challenges->GetSeen(challenge) && _hudItems->HasButton(FeatureType::ChallengeTasks))
                AddWindow(ChallengeTasksWindowData{.EventKey = challenge.EventKey}).AutoStart = true;
        }
    }

    Inject<GameChallengeTasksManager> _challenges{this};
    Inject<HudItemsManager> _hudItems{this};
};

class GiftLetterAggregator : public BaseAggregator {
    void Aggregate() override
    {
        for (const GiftInfo& gift : _gifts->GetAvailableGifts())
            AddWindow(GiftLetterWindowData{.Gift = gift}).AutoStart = true;
    }

    Inject<GameGiftManager> _gifts{this};
};

class JournalAggregator : public BaseAggregator {
    void Aggregate() override
    {
        if (_journal->GetCountOfUnreadMessages() > 0)
            AddWindow(JournalPopupData{}).AutoStart = true;
    }

    Inject<GameJournalManager> _journal{this};
};

class ThimblesIntroAggregator : public BaseAggregator {
    void Aggregate() override
    {
        for (const auto& thimble : _thimbles->GetThimbles()) {
            if (thimble.PlaysCount == 0 && _hudItems->HasButton(FeatureType::Thimbles) &&
                CanShowUntil(thimble.ExpiresAt.ToUnixSeconds()))
                AddWindow(EventThimblesIntroPopupData{.EventKey = std::string(thimble.EventKey)},
                    thimble.ExpiresAt.ToUnixSeconds());
        }
    }

    Inject<GameThimblesManager> _thimbles{this};
    Inject<HudItemsManager> _hudItems{this};
};

// Tokens that are left of an event.
class ThimblesOutroAggregator : public BaseAggregator {
    void Aggregate() override
    {
        for (const auto& resource : _settings->Get<Profile::EventResourceScopeDto>().Items) {
            if (_thimbles->CanExchange(resource.Key))
                AddWindow(EventThimblesConversionPopupData{.ResourceKey = std::string(resource.Key)});
        }
    }

    Inject<GameSettingsManager> _settings{this};
    Inject<GameThimblesManager> _thimbles{this};
};

// What was paid for and hasn't been handed over.
class PurchasesAggregator : public BaseAggregator {
    void Aggregate() override
    {
        for (const auto& purchase : _iap->GetPurchases()) {
            auto pass = _passes->GetInfo(ZandorraIapManager::GetPayload(purchase).BattlePassKey);
            AnyWindowData window =
                ShopPurchaseResultPopupData{.Purchase = purchase, .IsDeferredPurchase = true};
            if (pass && !pass->State->IsExpired(_clock->GetCurrentUnixTimeInt()))
                window = PiggyPathWindowData{.Info = *pass}; // which hands it over
            AddWindow(window).AutoStart = true;
        }
    }

    Inject<BattlePassService> _passes{this};
    Inject<INtpTimer> _clock{this};
    Inject<ZandorraIapManager> _iap{this};
};

// Finished tourneys, each with its result.
class TournamentAggregator : public BaseAggregator {
    void Aggregate() override
    {
        for (const auto& result : _tourneys->GetResults())
            AddWindow(TournamentWindowData{.Tourney = result.Tourney}).AutoStart = true;
    }

    Inject<TourneysManager> _tourneys{this};
};

// Any other window waits here when its feature has announced it.
class AnnouncedAggregator : public BaseAggregator {
    void Aggregate() override
    {
        for (const AnyWindowData& window : _queue->GetWindowsById(*ParseEnum<WindowId>(Settings().Window)))
            AddWindow(window);
    }

    Inject<WindowsQueueManager> _queue{this};
};

template <class Aggregator> std::shared_ptr<BaseAggregator> Make(Injector& injector)
{
    return injector.Create<Aggregator>();
}

const std::map<WindowId, std::shared_ptr<BaseAggregator> (*)(Injector& injector)> aggregators = {
    {WindowId::AdAidWindow, Make<AdAidAggregator>},
    {WindowId::AlbumIntroWindow, Make<AlbumIntroAggregator>},
    {WindowId::AlbumOpenCardsPackWindow, Make<PresentsAggregator<ItemType::CardPack>>},
    {WindowId::CalendarWindow, Make<CalendarAggregator>},
    {WindowId::ChallengeTasksWindow, Make<ChallengeTasksAggregator>},
    {WindowId::ChooseOneOfferWindow, Make<OfferAggregator>},
    {WindowId::EndlessOfferWindow, Make<OfferEndlessAggregator>},
    {WindowId::EventThimblesConversionPopup, Make<ThimblesOutroAggregator>},
    {WindowId::EventThimblesIntroPopup, Make<ThimblesIntroAggregator>},
    {WindowId::GiftLetterWindow, Make<GiftLetterAggregator>},
    {WindowId::JournalPopup, Make<JournalAggregator>},
    {WindowId::OfferNoDiceNoMoneyWindow, Make<ShortageAggregator>},
    {WindowId::OfferStarterSpecialPackPopup, Make<OfferAggregator>},
    {WindowId::OfferTaskPopup, Make<OfferTaskAggregator>},
    {WindowId::OpenChestRewardWindow, Make<PresentsAggregator<ItemType::Chest>>},
    {WindowId::PiggyPathWindow, Make<PiggyPathAggregator>},
    {WindowId::ShopPurchaseResultPopup, Make<PurchasesAggregator>},
    {WindowId::ShopWindow, Make<ShopAggregator>},
    {WindowId::TournamentWindow, Make<TournamentAggregator>},
    {WindowId::Undefined, Make<PiggyPathAggregator>},
    {WindowId::WeekendOfferPopup, Make<OfferAggregator>},
};

}

std::shared_ptr<BaseAggregator> MakeAggregator(WindowId window, Injector& injector)
{
    auto found = aggregators.find(window);
    return found == aggregators.end() ? Make<AnnouncedAggregator>(injector) : found->second(injector);
}

}
