#pragma once

#include "base/Namespaces.h"

// Small facts that outlive the program: texts, whole numbers and floats by name. Usable from any thread.
namespace Engine::Preferences {

// `T` is std::string, int32_t or float. A value of another kind reads as absent.
template <class T> std::optional<T> Find(std::string_view key);

std::string GetText(std::string_view key, std::string_view otherwise = "");
int32_t GetInt(std::string_view key, int32_t otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);

void Set(std::string_view key, std::string_view text);
void Set(std::string_view key, int32_t number);
void Set(std::string_view key, float number);

bool Has(std::string_view key);
void Remove(std::string_view key);

// Writes what has changed since the last time. The engine calls it in every frame and at the end.
void Save();

// Forgets what is in memory; the file is read again at the next question.
void Reset();

}
