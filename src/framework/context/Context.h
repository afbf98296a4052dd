#pragma once

#include "framework/context/IContext.h"

#include <deque>

namespace ZandorraSDK {

// Owns what is installed. It first runs the extensions, then maps all links, builds and injects their
// objects, configures and at last initialises them, each step in the order of installing.
class Context : public IContext {
public:
    // Services that are not installed here come from the parent.
    explicit Context(Ref<IContext> parent = nullptr);
    ~Context() override;

    // If an object fails, its error is thrown and those after it sleep on. The next call or install tries it
    // again.
    void Initialize();

    void Dispose() override;

    Injector& GetInjector() override { return _injector; }

    // All objects, in the order in which they were installed.
    std::vector<Ref<Tracked>> Objects() const;

    // The first object installed under this name, or none.
    template <class T> T* GetLink(const std::string& name) const { return dynamic_cast<T*>(FindLink(name)); }

protected:
    void Add(std::unique_ptr<IExtension> extension) override;
    void Add(Link link) override;

private:
    struct Installed {
        template <class T> T* As() const { return dynamic_cast<T*>(object.Get()); }

        Ref<Tracked> object;
        std::shared_ptr<Tracked> keeper; // owns nothing if the object belongs to somebody else
    };

    // How many objects have gone through each of these steps.
    struct Steps {
        size_t setUp = 0, configured = 0, initialized = 0, processed = 0;
    };

    template <class T, class Function> void ForEachNew(size_t Steps::* step, Function function)
    {
        while (_done.*step < _objects.size()) {
            Installed kept = _objects[_done.*step]; // it may dispose the whole context
            if (T* object = kept.As<T>())
                function(*object);
            _done.*step = std::min(_done.*step + 1, _objects.size());
        }
    }

    Tracked* FindLink(const std::string& name) const;

    void Start();
    void Extend();
    void InstallLinks();
    void WakeUp();
    void Keep(std::shared_ptr<Tracked> object, const std::string& name);

    Injector _injector;
    std::deque<std::unique_ptr<IExtension>> _newExtensions;
    std::vector<Link> _newLinks;

    std::vector<Installed> _objects; // each once, in order of installing
    Steps _done;
    std::unordered_map<std::string, Ref<Tracked>> _names;
    bool _isStarted = false;
    bool _isStarting = false;
};

}
