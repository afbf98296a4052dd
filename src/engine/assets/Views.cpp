/*
 * Keeps the recipes of views by name and builds views from them. A template holds just its name
 * and looks the recipe up each time it makes a view, so a recipe that was replaced also counts for
 * templates handed out earlier. Making adds the components, runs the builder, lets Build finish
 * and wakes the view last.
 */
#include "engine/assets/Views.h"

#include "base/Console.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"

namespace Engine {

Views& Views::Get()
{
    // Never destroyed, so that code running at exit can still reach it.
    static auto& views = *new Views;
    return views;
}

void Views::Insert(std::string name, Recipe recipe)
{
    if (!_recipes.contains(name)) // a game that starts anew tells its recipes again
        Assets::Add(name, [name] { return std::make_unique<ViewTemplate>(name); });
    _recipes[std::move(name)] = std::move(recipe);
}

const Views::Recipe* Views::Find(std::string_view name) const
{
    auto recipe = _recipes.find(name);
    return recipe == _recipes.end() ? nullptr : &recipe->second;
}

std::vector<std::string> Views::Names() const
{
    std::vector<std::string> names;
    for (const auto& [name, recipe] : _recipes)
        names.push_back(name);
    return names;
}

template <> std::unique_ptr<ViewTemplate> MakeAsset(const std::string& path)
{
    // Without a slash, rfind gives npos, and npos + 1 is 0: the whole path is the name.
    std::string name = path.substr(path.rfind('/') + 1);
    Console::Warn(fmt::format("there is no view template {}; a panel stands in for it", name));
    return std::make_unique<ViewTemplate>(name);
}

static void BuildUnknown(Build& build, const std::string& name)
{
    using namespace Placement;
    build.Panel("panel", Fill(), Theme::card, [&] { build.Text("name", Centre(), Theme::textSize, name); });
}

Ref<SceneObject> ViewTemplate::Make(const Ref<SceneObject>& parent, std::optional<Vec3> localPosition,
    void (*addWanted)(SceneObject& view)) const
{
    Ref<SceneObject> view = SceneObject::Create(_name, parent);
    view->Sleep();
    Build build(view, _name);

    const Views::Recipe* recipe = Views::Get().Find(_name);
    if (recipe) {
        // Before the builder runs, because it may be handed the last of these components.
        for (const ComponentClass* componentClass : recipe->components)
            view->Add(*componentClass);
    }
    if (view->Get<LayoutRect>() || (parent && parent->Get<LayoutRect>()))
        build.Lie(Placement::Fill());

    // Shared by nested calls. A view that comes up inside itself counts twice and throws; the
    // catch below belongs to the inner call, so the outer view is still built.
    static std::vector<std::string> building; // the outermost first
    building.push_back(_name);
    try {
        if (std::ranges::count(building, _name) > 1)
            throw std::logic_error("it is a part of itself");
        if (!recipe)
            BuildUnknown(build, _name);
        else if (recipe->build)
            recipe->build(build, *view);
    } catch (...) {
        // The view goes on with what was built up to here, and the name is taken off the list
        // either way.
        Console::CaughtException(fmt::format("view template {}", _name));
    }
    building.pop_back();
    // Must come before Finish, so that the fields of this component are filled as well.
    if (addWanted)
        addWanted(*view);
    Views::Get().BUILT.Invoke(build.Finish());

    if (localPosition)
        view->GetTransform()->SetLocalPosition(*localPosition);
    view->WakeUp();
    return view;
}

}
