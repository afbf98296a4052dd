#pragma once

// Vibration. This device has none, so calls are only logged and counted.
namespace Engine::Haptics {

bool& HasVibrator(); // tests may pretend one

void Vibrate(int32_t milliseconds);
void Pop();
void Peek();
void Nope();

int32_t CallCount(); // since the start

void Reset();

}
