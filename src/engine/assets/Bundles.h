#pragma once

#include "engine/assets/Assets.h"

namespace Engine {

// Content that comes from a server and takes the place of the program's own. A catalogue lists bundles of
// files; an address is the name of a bundle, or of something in one. What goes wrong is told to the error
// handler, and the old content stays.
namespace Bundles {

// Shows what earlier runs have downloaded.
void Open();

// `catalogue` is the web address of the file that holds the catalogue's checksum. The catalogue itself and
// the files lie beside it in "files", each under its own checksum. Without an address nothing is ever
// fetched.
Task<> Initialize(std::string catalogue);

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

// The checksums of catalogues that have news.
Task<std::vector<std::string>> CheckCatalogues();
// Takes these over and deletes the bundles that they no longer name. New ones are downloaded when somebody
// wants them.
Task<> UpdateCatalogues(std::vector<std::string> catalogues);

// The handler is told about each address that leads to nothing.
void SetErrorHandler(std::function<void(const std::exception& error)> handler);
// The check throws for a file whose content isn't what its name promises. It is called on a worker.
using FileCheck = std::function<void(const std::string& name, const std::string& content)>;
void SetFileCheck(FileCheck check);
// The function may change an address before it is used.
void SetAddressTransform(std::function<std::string(const std::string& address)> transform);

void Reset();

}

}
