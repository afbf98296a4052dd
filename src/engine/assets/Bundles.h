#pragma once

#include "engine/assets/Assets.h"

namespace Engine {

// Content that a phone would download. Here all of it is on board, so there is never anything to fetch.
namespace Bundles {

Task<> Initialize();

// Whatever becomes of the load, its asset stays.
AssetLoad LoadAsync(const std::string& address);
AssetLoad LoadAsync(const std::string& address, const AssetKind& kind);
template <class T> AssetLoad LoadAsync(const std::string& address)
{
    return LoadAsync(address, assetKind<T>);
}

// Bytes that are still to be downloaded for an address.
Task<int64_t> DownloadSize(std::string address);
Task<> Download(std::string address);

// The catalogues that have news.
Task<std::vector<std::string>> CheckCatalogues();
Task<> UpdateCatalogues(std::vector<std::string> catalogues);

// Told about each address that leads to nothing.
void SetErrorHandler(std::function<void(const std::exception& error)> handler);
// May change an address before it is used.
void SetAddressTransform(std::function<std::string(const std::string& address)> transform);

void Reset();

}

}
