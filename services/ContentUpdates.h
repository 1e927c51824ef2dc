#pragma once

#include "engine/base/Fields.h"
#include "engine/tasks/Task.h"

// Newer content for a game that is already installed. A catalogue names all files of the content with their digests, so
// that only what this device lacks is downloaded. The device keeps each update in the data folder, as a complete
// content folder: links stand for the files that came with the game.
//
// An update counts until the game or its own content changes. The title begins with the game's own content, and the
// update takes over when nothing newer is left to fetch: so a newer one can always mend one that the game can't bear.
//
// Errors are std::runtime_error, and leave the content as it is.
class ContentUpdates
{
public:
    virtual ~ContentUpdates() = default;

    Task<bool> Check();                                  // whether there is a newer one than this device has
    Task<std::vector<std::string>> Begin();              // with the newer one; returns the keys of all its files
    int64_t DownloadSize(const std::string& key) const;  // in bytes; 0 when the device has the file
    Task<> Download(std::string key);
    void Finish();  // keeps the newer one, unless it has mistakes
    void Use();     // loads come from the update that this device has, if any

    // Puts baked content into the folder where the service looks for updates. False when that can't be written.
    static bool Publish(const std::string& content, const std::string& folder);

protected:
    // Nothing when that isn't published. The catalogue vouches for all other files, but nobody vouches for the
    // catalogue: from a network it must come over a connection that proves who sends it, or carry a signature.
    virtual Task<std::optional<std::string>> Fetch(std::string name) = 0;

private:
    struct File
    {
        std::string key, digest;
        int64_t size = 0;
        FIELDS(key, digest, size)

        bool IsAt(const std::string& path) const;
    };
    struct Catalogue
    {
        std::string game;  // the version that the content was made for
        int64_t time = 0;  // when it was published, in seconds since 1970
        std::vector<File> files;
        FIELDS(game, time, files)
    };

    bool IsNewer(const std::string& catalogue, int64_t ownTime);
    const File& Find(const std::string& key) const;
    void ExpectTime() const;  // the player doesn't wait for long

    double _began = 0;
    Catalogue _catalogue;
    std::string _used;                   // the name of the update that this device has; may be empty
    std::string _name, _folder, _tries;  // of the newer one on this device
};
