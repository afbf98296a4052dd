#pragma once

#include "framework/actions/ActionBase.h"

namespace ZandorraSDK {

// Starts others that run beside it and end with it.
class ActionWithSubActions : public ActionBase {
protected:
    virtual void RunBeside(std::shared_ptr<ActionBase> action);

    // False, and nothing happens, while one of the same class is running.
    virtual bool RunSingleBeside(std::shared_ptr<ActionBase> action);

    void Dispose() override;

private:
    std::vector<std::shared_ptr<ActionBase>> _subActions;
};

}
