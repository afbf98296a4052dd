#pragma once

#include "engine/assets/Views.h"
#include "framework/Manager.h"
#include "framework/context/IContext.h"
#include "ui/windows/Mediator.h"
#include "ui/windows/WindowView.h"

#include <typeindex>
#include <unordered_map>

namespace Game {

// Knows which mediator serves which view, and how windows look.
class ModuleManager : public Manager {
public:
    Event<> DISPOSED; // the game ends, and all mediators with it

    template <std::derived_from<BaseMediator> Mediator> void Add()
    {
        _classes[typeid(typename Mediator::View)] = [](Injector& injector) -> std::shared_ptr<BaseMediator> {
            return injector.Create<Mediator>();
        };
    }

    // The builder gets (Build&, View&). Without one the window is made from its view's fields.
    template <std::derived_from<BaseMediator> Mediator, class... Builder> void AddWindow(Builder... build)
    {
        Add<Mediator>();
        _traits[Mediator::Data::Id()] = Mediator::Data::Traits;
        Views::Get().Add<WindowView, typename Mediator::View>(Mediator::Data::Template, build...);
    }

    // None for a view that needs no mediator.
    std::shared_ptr<BaseMediator> MakeFor(const Component& view) const
    {
        auto found = _classes.find(typeid(view));
        return found == _classes.end() ? nullptr : found->second(_context->GetInjector());
    }

    bool HasWindow(WindowId window) const { return _traits.contains(window); }
    const WindowTraits& TraitsOf(WindowId window) const { return _traits.at(window); }

    // Fills the fields of a part that needs services itself.
    void FillFields(Component& part) const { _context->GetInjector().InjectAny(part); }

    void Dispose() override { DISPOSED.Invoke(); }

private:
    std::map<WindowId, WindowTraits> _traits;
    std::unordered_map<std::type_index, std::shared_ptr<BaseMediator> (*)(Injector&)> _classes;

    Inject<IContext> _context{this};
};

}
