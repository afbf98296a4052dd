#pragma once

#include "clients/board/GameRecords.h"
#include "game/ITutorials.h"
#include "server/states/StateKeeper.h"
#include "shared/board/cells/DarkScamCell.h"
#include "shared/board/cells/ShootingGalleryCell.h"

namespace ZandorraSDK {
class IContext;
class INtpTimer;
}

namespace Game {

class BoardServer;
class GameAttackManager;
class GameItemsManager;
class GameOpponentsManager;
class GamePlayManager;
class GameStateManager;
class OwedItems;
class RpcManager;
class TutorialManager;

// The game that a throw has led to, as it is stored on the device.

RECORD(HeistReplay, Record,
    (List<String>) ResultKeys,
    (Map<String, ItemDefinitionList>) RewardsAll,
    (String) RewardKey,
    (int64_t) UserId, // whose bank it is
    (String) Name,
    (String) Avatar);

RECORD(GalleryReplay, Record,
    (int32_t) InitialBullets,
    (float) MoveSpeed,
    (List<String>) Icons,
    (List<Board::ShootingGalleryResult>) Results);

RECORD(AttackReplay, Record,
    (List<Board::DarkScamShutDownReward>) Rewards,
    (float) BonusTargetSize,
    (float) BonusMoveSpeed,
    (float) BonusMultiplier);

RECORD(ReplayState, Record,
    (int64_t) ThrowsCount, // when it was played
    (int32_t) Cell,
    (ItemDefinitionList) Prize,
    (Nested<HeistReplay>) Heist,
    (Nested<GalleryReplay>) Gallery,
    (Nested<AttackReplay>) Attack);

// Plays a game of the cells again that was interrupted while it was being explained. The player has got the
// prize already, so it is first taken away and then paid anew.
class TutorialReplay : public StateKeeper<ReplayState, StateFile::Replay> {
public:
    Event<TutorialType> ENDED;

    const State* GetState() const override { return &_state; }

    bool IsDue() const { return _isDue; } // then it runs when the board is idle for the first time
    void Play();

protected:
    void Initialize() override;

private:
    void OnBegin(State newest) override;
    void Keep(const Board::OutputList& outputs);
    bool IsNew(TutorialType game) const;
    Board::OutputList GetOutputs() const;
    void Forget();

    State _state;
    Nested<Board::ShutDownStateDto> _ticket; // for the attack; it isn't stored, because of its signature
    bool _isDue = false;

    Inject<BoardServer> _boardServer{this};
    Inject<GameAttackManager> _attack{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameOpponentsManager> _opponents{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameStateManager> _states{this};
    Inject<IContext> _context{this};
    Inject<INtpTimer> _clock{this};
    Inject<OwedItems> _owed{this};
    Inject<KitFiles> _files{this};
    Inject<RpcManager> _rpc{this};
    Inject<TutorialManager> _manager{this};
};

}
