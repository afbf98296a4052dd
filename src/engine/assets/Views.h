#pragma once

#include "base/Event.h"
#include "engine/scene/SceneObject.h"

#include <map>

namespace Engine {

class Build;

// A view that can be made again and again, by its registered name.
class ViewTemplate : public Tracked {
public:
    explicit ViewTemplate(std::string name) : _name(std::move(name)) {}
    const std::string& Name() const { return _name; }

    // All fields are filled before any hook runs. Without a position it lies where the template says; a flat
    // view of which that says nothing fills whatever it is put on.
    Ref<SceneObject> Instantiate(
        const Ref<SceneObject>& parent = nullptr, std::optional<Vec3> localPosition = {}) const
    {
        return Make(parent, localPosition, nullptr);
    }
    // Answers the component, which is added when the template is without, unless it is only a base.
    template <class T>
    Ref<T> Instantiate(const Ref<SceneObject>& parent = nullptr, std::optional<Vec3> localPosition = {}) const
    {
        Ref<SceneObject> view = Make(parent, localPosition, [](SceneObject& view) {
            if constexpr (std::default_initializable<T>)
                view.GetOrAdd<T>();
        });
        return view ? view->Get<T>() : nullptr; // its own hooks may have destroyed it
    }

private:
    Ref<SceneObject> Make(const Ref<SceneObject>& parent, std::optional<Vec3> localPosition,
        void (*addWanted)(SceneObject& view)) const;

    std::string _name;
};

// How the names in a template and the fields of its components met.
struct ViewReport {
    std::string templateName;
    std::vector<std::string> unwanted; // parts that no field asks for
    std::vector<std::string> made;     // fields that no part was written for
};

// The templates of all views. A content file registers its own in a plain function:
//
//     void AddRewardViews(Views& views)
//     {
//         views.Add<BaseWindowView, RewardPopupView>("RewardPopup", [](Build& b, RewardPopupView& view) {
//             b.Window(Size(900, 1200), [&] {
//                 b.Title("REWARD");
//                 b.Button("collect", Bottom(70), "COLLECT").Click(view, &RewardPopupView::Collect);
//             });
//             view.showDelay = 0.5f;
//         });
//         views.Add<BaseWindowView, InfoPopupView>("InfoPopup"); // made wholly from its fields
//     }
//
// A part that is named like a field of a component above it fills that field; equal or numbered names fill a
// list. Whatever the builder left out is made from the fields' types.
class Views {
public:
    static Views& Get();

    // Turns the keys in templates, such as "MISSIONS_TITLE", into words of the player's language. What is no
    // key comes back as it is; without a function everything does.
    std::function<std::string(std::string_view key)> translate;
    // Writes all texts of templates anew, when the function has other answers than before.
    void Retranslate() { LANGUAGE_CHANGED.Invoke(); }
    Event<> LANGUAGE_CHANGED;

    // For tools that look for mistakes, after each building of a view.
    Event<const ViewReport&> BUILT;

    // The components are added to the view's root in this order; the builder gets the last one if it wants.
    template <class... Components> void Add(std::string name)
    {
        Insert(std::move(name), {{&ClassOf<Components>()...}, nullptr});
    }
    template <class... Components, class Builder> void Add(std::string name, Builder build)
    {
        Insert(std::move(name),
            {{&ClassOf<Components>()...}, [build](Build& b, SceneObject& root) {
                 if constexpr (std::invocable<Builder, Build&>)
                     build(b);
                 else
                     build(b, static_cast<typename decltype((std::type_identity<Components>(), ...))::type&>(
                                  *root.Components().back()));
             }});
    }

    // A view of which there is one template, known by its class.
    template <class View, class Builder>
        requires(!std::convertible_to<Builder, std::string>)
    void Add(Builder build)
    {
        Add<View>(std::string(ShortTypeName<View>()), build);
    }
    template <class View> static Ref<View> Make(const Ref<SceneObject>& parent = nullptr)
    {
        return ViewTemplate(std::string(ShortTypeName<View>())).Instantiate<View>(parent);
    }

    struct Recipe {
        std::vector<const ComponentClass*> components;
        std::function<void(Build& build, SceneObject& root)> build;
    };

    // None for a name that nobody registered.
    const Recipe* Find(std::string_view name) const;

    std::vector<std::string> Names() const;

    void Clear()
    {
        _recipes.clear();
        translate = nullptr;
    }

private:
    void Insert(std::string name, Recipe recipe);

    std::map<std::string, Recipe, std::less<>> _recipes;
};

}
