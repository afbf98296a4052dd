/*
 * Keeps the outcome of a bank heist, shooting gallery or attack whose tutorial hasn't saved a step
 * yet, so that the same game can be shown again after an interruption. Keep takes it from the
 * outputs of a throw, and Forget drops it once the play is finished. At the next start OnBegin
 * decides whether the record still counts, and Play turns it back into outputs and runs them on
 * the board. The attack's ticket goes its own way, through a file, and has to belong to the same
 * throw as the record.
 */
#include "features/tutorial/TutorialReplay.h"

#include "features/tutorial/TutorialManager.h"
#include "framework/context/IContext.h"
#include "game/attack/GameAttackManager.h"
#include "game/attack/GameOpponentsManager.h"
#include "game/board/GamePlayManager.h"
#include "game/board/GameStateManager.h"
#include "game/board/playback/GameBoardAction.h"
#include "game/items/GameItemsManager.h"
#include "game/items/OwedItems.h"
#include "sdk/time/INtpTimer.h"
#include "server/BoardServer.h"
#include "server/RpcManager.h"
#include "shared/board/TurnOutputs.h"

namespace Game {

using namespace Board;

static const KitFile ticketFile{
    .name = "game/attack-ticket.data", .password = &KitPasswords::Core, .isPlayers = true};

// --- What is kept

// These turn outcomes of a throw into records, and back.

template <class From, class To> static void CopyHeist(const From& from, To& to)
{
    // Outputs and records name these fields alike, which is why one template serves both
    // directions. A field that isn't copied here is missing from the replay. The opponent isn't
    // part of the output, so Keep and Play handle it themselves.
    to.ResultKeys = from.ResultKeys;
    to.RewardsAll = from.RewardsAll;
    to.RewardKey = from.RewardKey;
}

template <class From, class To> static void CopyGallery(const From& from, To& to)
{
    to.InitialBullets = from.InitialBullets;
    to.MoveSpeed = from.MoveSpeed;
    to.Icons = from.Icons;
    to.Results = from.Results;
}

template <class From, class To> static void CopyAttack(const From& from, To& to)
{
    to.Rewards = from.Rewards;
    to.BonusTargetSize = from.BonusTargetSize;
    to.BonusMoveSpeed = from.BonusMoveSpeed;
    to.BonusMultiplier = from.BonusMultiplier;
}

void TutorialReplay::Initialize()
{
    StateKeeper::Initialize();
    _play->ON_OUTPUTS.Add(
        this, [this](const OutputList& outputs, const BoardPlayPayload&) { Keep(outputs); });
    _play->PLAY_FINISH.Add(this, &TutorialReplay::Forget);
    _boardServer->ROLLED.Add(this, [this](const RollDiceResponse& answer) {
        // Keep must have recorded the attack by now, otherwise the ticket isn't written. It is
        // only stored here; OnBegin reads it into _ticket.
        if (_state.Attack && answer.ShutDownState)
            _files->Write(ticketFile, *answer.ShutDownState);
    });
}

// Returns whether the game's tutorial has yet to explain it.
bool TutorialReplay::IsNew(TutorialType game) const
{
    // One saved step is enough to end this. The heist saves its first after the third bag, so an
    // interruption later than that brings no replay.
    return _manager->GetProgress(game) == 0 && !_manager->IsFinished(game);
}

void TutorialReplay::Keep(const OutputList& outputs)
{
    // OnBegin compares this count with the player's current one. A record kept at throw 41 is out
    // of date once the count is 42.
    State kept{.ThrowsCount = _play->GetState()->ThrowsCount};
    for (const auto& output : outputs) {
        if (auto* heist = output->As<DarkScamBankHeistOutput>(); heist && IsNew(TutorialType::BankHeist)) {
            auto opponent = _opponents->BankHeistOpponent().value_or(GameOpponentData());
            kept.Cell = heist->Cell;
            kept.Heist =
                HeistReplay{.UserId = opponent.UserId, .Name = opponent.Name, .Avatar = opponent.Avatar};
            CopyHeist(*heist, kept.Heist.Edit());
        }
        if (auto* gallery = output->As<ShootingGalleryOutput>();
            gallery && IsNew(TutorialType::ShootingRange)) {
            kept.Cell = gallery->Cell;
            CopyGallery(*gallery, kept.Gallery.Edit());
        }
        if (auto* attack = output->As<DarkScamShutDownOutput>(); attack && IsNew(TutorialType::Attack)) {
            kept.Cell = attack->Cell;
            CopyAttack(*attack, kept.Attack.Edit());
        }
        // The cell is known only after the loop has met the game, so a prize counts if it follows
        // its game in the list and lies on the same cell.
        if (auto* prize = output->As<CellItemsOutput>();
            prize && !prize->ObjectType && prize->Cell == kept.Cell)
            kept.Prize = prize->Items;
    }
    // A throw without a new game leaves the earlier record and its ticket as they are.
    if (!kept.Heist && !kept.Gallery && !kept.Attack)
        return;
    _state = std::move(kept);
    // A ticket on the device belongs to an earlier attack and must not be paired with this record.
    _files->Delete(ticketFile);
    Changed();
}

void TutorialReplay::Forget()
{
    // _isDue is set only together with a recorded game, so returning early can't leave it on.
    if (_state == State())
        return;
    _isDue = false;
    _state = {};
    _files->Delete(ticketFile);
    Changed();
}

// --- How it is played again

void TutorialReplay::OnBegin(State newest)
{
    // Only the device knows it, so the first beginning reads it there.
    _state = HasBegun() ? std::move(newest) : _storage->Read<State>(StateFile::Replay).value_or(State());
    // False if the player has played on another device since.
    bool isNewest = _state.ThrowsCount == _play->GetState()->ThrowsCount;
    // With a ticket, the game is open until the ticket expires. Without one, a heist or a gallery
    // is open at once, but an attack only when the game is offline.
    if (auto ticket = _files->Read<ShutDownStateDto>(ticketFile))
        _ticket = *ticket;
    // A service pays for an attack only with its ticket, which may have come too late.
    bool isOpen = _ticket ? _ticket->Payload->ExpiresAt > _clock->GetTime().dateTime
                          : !_state.Attack || !_rpc->Settings.Online;
    _isDue = isNewest && isOpen &&
             ((_state.Heist && IsNew(TutorialType::BankHeist)) ||
                 (_state.Gallery && IsNew(TutorialType::ShootingRange)) ||
                 (_state.Attack && IsNew(TutorialType::Attack)));
}

OutputList TutorialReplay::GetOutputs() const
{
    // An attack is returned without a prize, as its ticket pays for it. The last case reads
    // Gallery unchecked, so one of the three records must be there.
    if (_state.Attack) {
        DarkScamShutDownOutput attack(_state.Cell);
        CopyAttack(*_state.Attack, attack);
        return {std::move(attack)};
    }

    CellItemsOutput prize(_state.Cell, _state.Prize);
    if (_state.Heist) {
        DarkScamBankHeistOutput heist(_state.Cell);
        CopyHeist(*_state.Heist, heist);
        return {std::move(heist), std::move(prize)};
    }
    ShootingGalleryOutput gallery(_state.Cell);
    CopyGallery(*_state.Gallery, gallery);
    return {std::move(gallery), std::move(prize)};
}

void TutorialReplay::Play()
{
    auto show = std::make_shared<GameBoardAction>();
    // Whatever joins the owed list from this index on was put there by adding the outputs. With 2
    // entries before and 3 after, only the one at index 2 is taken back: an amount of 500 is added
    // as -500, and the show can then pay it anew.
    size_t before = _owed->GetState()->Owed.size();
    for (const auto& output : GetOutputs())
        show->Add(output, *_context);
    auto owed = _owed->GetState()->Owed;
    for (size_t i = before; i < owed.size(); ++i) {
        for (ItemDefinition item : owed[i].Items) {
            item.Amount = -item.Amount;
            _items->AddItem(item);
        }
    }
    if (_state.Attack)
        _attack->SetShutDownState(_ticket);
    // The heist needs the same opponent as before. The latest possible date keeps ProlongateAt
    // from being reached during the replay.
    if (_state.Heist)
        _opponents->SetBankHeistOpponent({.UserId = _state.Heist->UserId,
            .Name = _state.Heist->Name,
            .Avatar = _state.Heist->Avatar,
            .ProlongateAt = DateTime::Max()});
    // Chosen now and captured by value, because Forget has emptied _state by the time ENDED is
    // invoked.
    TutorialType game = _state.Heist     ? TutorialType::BankHeist
                        : _state.Gallery ? TutorialType::ShootingRange
                                         : TutorialType::Attack;
    show->COMPLETE.Add(this, [this, game](bool isSuccess) {
        // After a failure the record and _isDue stay, so the game can still be played again.
        if (!isSuccess)
            return;
        // Comes before ENDED, so that listeners find IsDue false already.
        Forget();
        ENDED.Invoke(game);
    });
    _states->RunBeside(show);
}

}
