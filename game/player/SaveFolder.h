#pragma once

#include <future>
#include <map>
#include <optional>
#include <string>

// The folder of the save files. Each component has one file with its enciphered text.
//
// Files that are written together take effect together, so that a crash never leaves the price paid and the goods
// missing. For this, everything written since the start first goes into one further file, safely on the disk. After a
// crash that file counts before the components' own.
class SaveFolder
{
public:
    using Contents = std::map<std::string, std::string>;  // by component

    void Open();

    // Nothing when the file does not exist. Open and Read throw a std::runtime_error when a file exists but can't be
    // read. Nobody knows what such a file holds, so nothing may replace it.
    std::optional<std::string> Read(const std::string& component);

    // Begin writes in the background, as the game must not wait for the disk. Each Begin needs a Finish before the next
    // one. Finish waits for the end of the writing. It returns 0, or the errno of the failure; then everything is as
    // before.
    void Begin(const Contents& changed);
    bool IsWriting() const;
    int Finish();

    // Brings the components' own files up to date and removes the further file. On a very slow disk that file stays:
    // nobody should have to wait until the game has ended.
    void Settle();

    // Keeps an unreadable file under another name, and logs the reason.
    void SetAside(const std::string& component, const std::string& reason);

private:
    Contents _unsettled, _next;
    std::future<int> _writing;
};
