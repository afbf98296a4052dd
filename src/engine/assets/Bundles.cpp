#include "engine/assets/Bundles.h"

#include "base/Waits.h"

namespace Engine {

namespace {

struct State {
    std::function<void(const std::exception&)> onError;
    std::function<std::string(const std::string&)> transform;
};

State& GetState()
{
    static auto& state = *new State;
    return state;
}

}

Task<> Bundles::Initialize()
{
    co_await NextFrame();
}

static AssetLoad LoadWith(const std::string& address, std::function<Ref<Tracked>(const std::string&)> load)
{
    return {address, [address, load = std::move(load)] {
                const State& state = GetState();
                Ref<Tracked> asset = load(state.transform ? state.transform(address) : address);
                if (!asset && state.onError)
                    state.onError(std::runtime_error(fmt::format("there is no content at {}", address)));
                return asset;
            }};
}

AssetLoad Bundles::LoadAsync(const std::string& address)
{
    return LoadWith(address, [](const std::string& path) { return Assets::Load(path); });
}

AssetLoad Bundles::LoadAsync(const std::string& address, const AssetKind& kind)
{
    return LoadWith(address, [&kind](const std::string& path) { return Assets::Load(path, kind); });
}

Task<int64_t> Bundles::DownloadSize(std::string address)
{
    co_await NextFrame();
    co_return 0;
}

Task<> Bundles::Download(std::string address)
{
    co_await NextFrame();
}

Task<std::vector<std::string>> Bundles::CheckCatalogues()
{
    co_await NextFrame();
    co_return std::vector<std::string>();
}

Task<> Bundles::UpdateCatalogues(std::vector<std::string> catalogues)
{
    co_await NextFrame();
}

void Bundles::SetErrorHandler(std::function<void(const std::exception&)> handler)
{
    GetState().onError = std::move(handler);
}

void Bundles::SetAddressTransform(std::function<std::string(const std::string&)> transform)
{
    GetState().transform = std::move(transform);
}

void Bundles::Reset()
{
    GetState() = {};
}

}
