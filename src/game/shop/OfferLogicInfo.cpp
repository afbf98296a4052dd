/*
 * Turns the two kinds of chains, plain and progress, into one `EndlessOfferInfo` that windows and
 * buttons can show. Each constructor gives `Fill` its own rule for the next position, and `Fill`
 * copies the common data and cuts out a row of at most six items. The constructors then add what
 * only their kind has. `Current` and `TickCurrent` work on the states that `Fill` has given to the
 * row.
 */
#include "game/shop/OfferLogicInfo.h"

#include "base/Find.h"
#include "framework/log/Log.h"

namespace Game {

// "OfferTaskChain": "offer task chain"
static std::string GetWords(CustomLogicType type)
{
    std::string words;
    for (char letter : NameOf(type)) {
        bool isFirst = std::isupper(letter);
        words += isFirst && !words.empty() ? " " : "";
        words += char(std::tolower(letter));
    }
    return words;
}

// Data that can't be parsed costs the offer only its look: a warning is logged and the defaults
// are used.
OfferLogicAdditionalData GetAdditionalData(CustomLogicType type, const LogicConfig& config)
{
    try {
        return config.ui.As<OfferLogicAdditionalData>();
    } catch (const JsonError& error) {
        Log::Warning(LogChannel::Game, "Can't parse {} data: {}", GetWords(type), error.what());
        return {};
    }
}

template <class State>
static void Fill(EndlessOfferInfo& info, const LogicInfo<State>& chain, bool isEndless,
    const std::function<int32_t(int32_t)>& positionAfter)
{
    info.Key = chain.Key;
    info.FullKey = GetFullKey(chain);
    info.Priority = chain.Config->priority;
    info.End = chain.State->expire;
    info.Look = GetAdditionalData(chain);

    constexpr int32_t places = 6;
    int32_t count = int32_t(chain.Offers.size()), current = chain.State->position;
    // Bought items are shown only as far as needed to fill the row near the end. With 10 offers at
    // position 7, min(7, 4) = 4 gives 3 bought: the row is 4 to 9, and 7 can be bought. At
    // position 2 nothing bought is shown and the row is 2 to 7. At position 10 all six are bought,
    // so `Current` finds none. An endless chain starts at its current item.
    int32_t bought = isEndless ? 0 : current - std::min(current, std::max(count - places, 0));
    for (int32_t i = 0, position = current - bought; i < places && position < count; ++i) {
        auto state = i < bought    ? EndlessOfferItemState::Bought
                     : i == bought ? EndlessOfferItemState::CanBuy
                                   : EndlessOfferItemState::Locked;
        info.Row.push_back({.Offer = chain.GetOffer(position), .Position = position, .State = state});
        position = positionAfter(position);
    }
}

EndlessOfferInfo::EndlessOfferInfo(const EndlessChainInfo& chain)
{
    const EndlessChainState& state = *chain.State;
    Generated = state.generated;
    Fill(*this, chain, !state.endless.empty(),
        [&](int32_t position) { return state.GetPositionAfter(position); });
    // `Fill` has marked an item as one to buy without asking whether the chain is done, so that is
    // corrected here.
    if (state.done)
        TickCurrent();
}

EndlessOfferInfo::EndlessOfferInfo(const OfferProgressChainInfo& chain)
    : Type(EndlessOfferType::OfferProgress)
{
    const OfferProgressChain& config = *chain.Config;
    Fill(*this, chain, config.IsEndless(), [&](int32_t position) {
        // An endless chain wraps round and may repeat offers in one row: 3 offers at position 2
        // give 2, 0, 1, 2, 0, 1. Otherwise the position runs past the last offer, which ends the
        // loop in `Fill`.
        return config.IsEndless() ? (position + 1) % config.chain.Count() : position + 1;
    });
    // Must follow `Fill`, which overwrites the whole `Look`.
    Look.PointsIconImage = ChoosePicture({Look.PointsIconImage, "icon_balloon_endless"});
    // With all checkpoints behind the player there is no next one to read, so `Checkpoint` and all
    // points keep their defaults.
    if (chain.State->progress >= config.progress.Count())
        return;
    Points = chain.State->balance;
    Checkpoint = config.progress[size_t(chain.State->progress)];
    for (EndlessOfferItem& item : Row)
        item.Points = config.chain[size_t(item.Position)].points;
}

void EndlessOfferInfo::TickCurrent()
{
    if (auto* current = FindBy(Row, &EndlessOfferItem::State, EndlessOfferItemState::CanBuy))
        current->State = EndlessOfferItemState::Bought;
}

const EndlessOfferItem* EndlessOfferInfo::Current() const
{
    // `Fill` marks at most one item as `CanBuy`, so the result is clear. It is null when the row
    // is empty or that item has been ticked, and `GetChains` then treats the chain as over.
    return FindBy(Row, &EndlessOfferItem::State, EndlessOfferItemState::CanBuy);
}

}
