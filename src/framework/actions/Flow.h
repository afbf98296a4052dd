#pragma once

#include "framework/actions/ActionBase.h"

namespace ZandorraSDK {

// An action that reads like the story it tells.
//
//     class ThrowDice : public Flow {
//         Routine Run() override
//         {
//             co_await _dices->Roll();
//             AddAction<MoveToken>(_dices->Sum()); // has its turn when the routine is over
//         }
//
//         Inject<DicesManager> _dices{this};
//     };
//     ...
//     _actions->AddAction<ThrowDice>();
class Flow : public ActionBase {
public:
    bool Do() final;

protected:
    // The action's own work ends with this routine, and fails with an error in it. The routine may also give
    // up: `co_return Complete(false);`
    virtual Routine Run() = 0;
};

}
