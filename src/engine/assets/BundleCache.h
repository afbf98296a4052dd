#pragma once

#include "base/ByteView.h"
#include "base/Record.h"

namespace Engine {

// A file of the content, under its name in the content folder.
RECORD(BundleFile, Record,
    (String) Name,
    (int64_t) Size,
    (String) Sha256); // in hexadecimal digits; under this name it lies on the server and on the disk

// Files that belong together: all of them are shown or none.
RECORD(Bundle, Record, (String) Name, (List<BundleFile>) Files);

RECORD(BundleCatalogue, Record, (List<Bundle>) Bundles);

// What was downloaded. Every file lies there under its checksum from the moment when it is whole, so a
// program that is killed goes on where it was.
class BundleCache {
public:
    // Shows what is there, unless another build of the program has fetched it.
    BundleCache();

    const String& Checksum() const { return _state.Checksum; } // of the catalogue; empty without one
    const BundleCatalogue& Catalogue() const { return _state.Catalogue; }

    // Throws when the text has another checksum, or names what can't be a file of the content.
    void Replace(const String& checksum, const std::string& text);

    static bool Has(const BundleFile& file);
    // Callable from any thread. Throws when the checksum is another one, or the disk is full.
    static void Keep(const BundleFile& file, ByteView content);

    // Shows the catalogue's bundles whose files have all come. An older version of a bundle stays until then.
    void Show();

    void DeleteUnused();

private:
    RECORD(State, Record,
        (String) Build, // the version of the program
        (String) Checksum,
        (BundleCatalogue) Catalogue,
        (List<Bundle>) Shown);

    void ChooseShown();

    State _state;
};

}
