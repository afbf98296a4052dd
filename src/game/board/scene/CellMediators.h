#pragma once

#include "framework/context/Inject.h"
#include "game/board/scene/BaseCellView.h"

namespace Game {

class GameMultiplierManager;
class GamePlayManager;
class LocalizationManager;

// Fills a cell with its name and with what the rules say of it.
class BaseCellMediator : public Tracked, public Injectable {
public:
    ~BaseCellMediator() override { Vanish(); }

    void Mediate(const Ref<BaseCellView>& view, Poly<Board::CellDto> dto);
    virtual void Refresh() {}
    virtual void RefreshWithoutStars() { Refresh(); }

    Ref<BaseCellView> Target;
    Poly<Board::CellDto> Dto;

protected:
    virtual void Bind() {}

private:
    void ShowName();

    Inject<LocalizationManager> _texts{this};
};

// Shows the money of the cell as it is. A business multiplies it by the player's bet.
class BribeCellMediator : public BaseCellMediator {
public:
    void Refresh() override;

protected:
    void ShowMoney(int32_t multiplier);

    Inject<GamePlayManager> _play{this};
};

class BusinessCellMediator : public BribeCellMediator {
public:
    void Refresh() override;
    void RefreshWithoutStars() override;

    BusinessCellView& View() const { return static_cast<BusinessCellView&>(*Target); }

protected:
    void Bind() override;

private:
    Inject<GameMultiplierManager> _multiplier{this};
};

class PoliceCellMediator : public BaseCellMediator {
public:
    void UpdateDiceCounter(int32_t count);
    void ResetDiceCounter();

protected:
    void Bind() override;

private:
    Inject<GamePlayManager> _play{this};
};

}
