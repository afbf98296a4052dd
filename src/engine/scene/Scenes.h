#pragma once

#include "base/Task.h"

namespace Engine {

class SceneObject;

// The sets of objects that the program shows one after the other.
namespace Scenes {

// The builder makes the objects of the scene. Registered anew after each start of the engine.
void Add(std::string name, std::function<void()> build);

// Early in the next frame the objects of the present scene are destroyed and those of the new one made: all
// exist, and OnCreate has run, before the first OnStart. An unknown name gives an empty scene.
Task<> Load(std::string name);

// Takes the scene away, also if it is the only one. Nothing happens when it isn't the present one.
Task<> Unload(std::string name);

const std::string& Current();

// The root of this object stays when scenes change.
void KeepAcross(const Ref<SceneObject>& object);

void Reset();

}

}
