/*
 * Keeps a table of named builders and swaps one set of root objects for another. Load and Unload
 * only queue the change through AssetLoad and return a task, so Current answers the old name until
 * the queued step runs. That step calls Change first, which clears the roots and stores the new
 * name, because Build looks up its builder under the stored name.
 */
#include "engine/scene/Scenes.h"

#include "base/Console.h"
#include "engine/assets/AssetLoad.h"
#include "engine/scene/SceneObject.h"

#include <map>

namespace Engine {

namespace {

struct State {
    std::map<std::string, std::function<void()>, std::less<>> builders;
    std::string current;
    std::vector<Ref<SceneObject>> lasting;
};

State& GetState()
{
    static auto& state = *new State;
    return state;
}

}

void Scenes::Add(std::string name, std::function<void()> build)
{
    // A second builder under the same name replaces the first.
    GetState().builders[std::move(name)] = std::move(build);
}

const std::string& Scenes::Current()
{
    return GetState().current;
}

static void Change(std::string name)
{
    auto& state = GetState();
    for (SceneObject* root : SceneRoots()) {
        if (std::ranges::find(state.lasting, root) == state.lasting.end())
            DestroyNow(root);
    }
    state.current = std::move(name);
}

static void Build()
{
    auto& state = GetState();
    auto builder = state.builders.find(state.current);
    if (builder == state.builders.end())
        return Console::Warn(fmt::format("there is no scene {}", state.current));
    builder->second();
}

// Changes the scene when the other loads of a later frame end.
static Task<> Later(const std::string& scene, std::function<void()> change)
{
    Completion<> done;
    AssetLoad(scene, [=] {
        done.SetFrom(change);
        return nullptr;
    });
    return done.GetTask();
}

Task<> Scenes::Load(std::string name)
{
    return Later(name, [name] {
        Change(name);
        Build();
    });
}

Task<> Scenes::Unload(std::string name)
{
    return Later(name, [name] {
        // Compared when the queued step runs, so a scene that took over in the meantime is left
        // alone.
        if (name == Current())
            Change("");
    });
}

void Scenes::KeepAcross(const Ref<SceneObject>& object)
{
    // Change compares roots only, so the topmost ancestor is what has to be stored.
    Ref<SceneObject> root = object;
    while (root && root->Parent())
        root = root->Parent();
    if (root)
        GetState().lasting.push_back(root);
}

void Scenes::Reset()
{
    GetState() = {};
}

}
