#pragma once

#include <future>
#include <map>
#include <optional>
#include <string>

// The folder of the save files: one file per component, with its enciphered text.
//
// Files written together take effect together, so that a crash never leaves the price paid and the goods not there:
// all that was written since the start first stands in one further file, safe on the disk. After a crash it counts
// before the components' own files.
class SaveFolder
{
public:
    using Contents = std::map<std::string, std::string>;  // by component

    void Open();

    // None when there is no such file. Open and Read throw a std::runtime_error when there is one that can't be read:
    // nobody knows what it holds, so nothing may take its place.
    std::optional<std::string> Read(const std::string& component);

    // Writes beside the game, which must not wait for the disk; one lot at a time. Finish waits when that still goes
    // on, and answers 0 or why it failed, as errno does: then all is as before.
    void Begin(const Contents& changed);
    bool IsWriting() const;
    int Finish();

    // Writes the components' files so that they need the further file no more.
    void Settle();

    // Keeps a file that nobody can read under another name, and logs why.
    void SetAside(const std::string& component, const std::string& reason);

private:
    Contents _unsettled, _next;
    std::future<int> _writing;
};
