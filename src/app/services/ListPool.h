#pragma once

#include "base/Namespaces.h"

namespace Game {

// Lists that keep their memory between uses, for what runs in every frame; each thread has its own. No
// feature uses it: keep such a list as a member and clear it.
//
//     auto visible = ListPool<Ref<Cell>>::Pop();
//     ...
//     ListPool<Ref<Cell>>::Push(std::move(visible));
template <class T> class ListPool {
public:
    static std::vector<T> Pop(size_t capacity = 8)
    {
        std::vector<T> list;
        if (!_idle.empty()) {
            list = std::move(_idle.back());
            _idle.pop_back();
        }
        list.reserve(capacity);
        return list;
    }

    static void Push(std::vector<T> list)
    {
        list.clear();
        _idle.push_back(std::move(list));
    }

private:
    static inline thread_local std::vector<std::vector<T>> _idle;
};

}
