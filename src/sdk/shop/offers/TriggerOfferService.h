#pragma once

#include "framework/Manager.h"
#include "sdk/shop/offers/Offer.h"

namespace ZandorraSDK {

class INtpTimer;
class IZandorraIdService;
class IapHistory;
class KitFiles;
class OfferService;
class StoreService;
struct KitFile;

// An offer that has come to the player.
struct TriggerOfferResult {
    Offer offer;
    DateTime ExpireAt;
    DateTime GeneratedAt;
};

// The data that are stored of a triggered offer.
struct TriggerOfferScheduleData : Record {
    DateTime ExpireAt;
    DateTime GeneratedAt;
    String Suffix; // the variant stays, whatever becomes of the player

    FIELDS(Record, FIELD(ExpireAt, "exp"), FIELD(GeneratedAt, "gen"), FIELD(Suffix, "suf"))
};

// Some offers wait for a moment in the game, such as the last throw. Then they come to the player, for a
// while and whatever their schedule says. They are remembered for each account.
class TriggerOfferService final : public Manager {
public:
    // The moment is there. Answers what comes now, not what had come before.
    std::vector<TriggerOfferResult> GenerateTriggerOffers(
        std::string_view placement, const CheckContext& context);

    // The triggered offers that the player can still have.
    std::vector<TriggerOfferResult> GetTriggeredOffers();
    std::optional<TriggerOfferResult> GetTriggeredOffer(const String& key);

    void Forget(); // all of them

protected:
    void Initialize() override;

private:
    using Offers = Map<String, TriggerOfferScheduleData>;

    KitFile File() const;
    Offers& Remembered();
    void Save();
    std::optional<TriggerOfferResult> Find(const String& key, const TriggerOfferScheduleData& data) const;
    bool IsOver(const String& key, const TriggerOfferScheduleData& data) const;

    Inject<KitFiles> _files{this};
    Inject<INtpTimer> _time{this};
    Inject<IZandorraIdService> _account{this};
    Inject<IapHistory> _history{this};
    Inject<OfferService> _offers{this};
    Inject<StoreService> _store{this};

    std::optional<int64_t> _userId; // whose offers were read
    Offers _remembered;
};

}
