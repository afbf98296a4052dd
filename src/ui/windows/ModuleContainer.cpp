/*
 * Gives the views on and below an object their mediators, and later ends these together.
 */
#include "ui/windows/ModuleContainer.h"

#include "base/Post.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void ModuleContainer::Bind(ModuleManager& modules, const AnyWindowData& data)
{
    modules.DISPOSED.Add(this, &ModuleContainer::Release);
    std::exception_ptr firstError;
    // All parts are filled first, since a mediator may use parts beyond its own view.
    auto parts = Object()->FindAllBelow<Component>();
    for (const Ref<Component>& part : parts)
        modules.FillFields(*part);
    for (const Ref<Component>& view : parts) {
        // Binding an earlier view may have destroyed this one.
        std::shared_ptr<BaseMediator> mediator = view ? modules.MakeFor(*view) : nullptr;
        if (!mediator)
            continue;
        try {
            Serve(*view, std::move(mediator), data);
        } catch (...) {
            if (!firstError)
                firstError = std::current_exception();
        }
    }
    if (firstError)
        std::rethrow_exception(firstError);
}

void ModuleContainer::Serve(
    Component& view, std::shared_ptr<BaseMediator> mediator, const AnyWindowData& data)
{
    // Kept before it is bound, so that it is released even if `Bind` throws.
    _mediators.push_back(mediator);
    mediator->Take(view, data);
    mediator->Bind();
}

bool ModuleContainer::CanCloseByEscape() const
{
    return std::ranges::all_of(_mediators, &BaseMediator::CanCloseByEscape);
}

void ModuleContainer::Release()
{
    // The list is emptied first, so a nested call finds nothing to end.
    for (const auto& mediator : std::exchange(_mediators, {})) {
        mediator->StopAll();
        mediator->Vanish();
        Post([mediator] {});
    }
}

}
