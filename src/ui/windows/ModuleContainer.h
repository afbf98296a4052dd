#pragma once

#include "engine/scene/SceneObject.h"
#include "ui/windows/Mediator.h"

namespace Game {

class ModuleManager;

// Keeps the mediators of the views on and below its object, and ends them with it or with the game.
class ModuleContainer : public Component {
public:
    // Fills the injected fields of all parts. Then every view whose exact class has a mediator gets one,
    // parents first. All are bound even if one fails, and the first error is passed on.
    void Bind(ModuleManager& modules, const AnyWindowData& data = {});

    // The same for a view whose mediator somebody else has made.
    void Serve(Component& view, std::shared_ptr<BaseMediator> mediator, const AnyWindowData& data = {});

    bool CanCloseByEscape() const;

    // Ends all mediators. They fall silent at once. Whoever ended them may be one of them, so they are
    // destroyed a little later.
    void Release();
    void OnDestroy() override { Release(); }

private:
    std::vector<std::shared_ptr<BaseMediator>> _mediators;
};

}
