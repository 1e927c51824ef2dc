#pragma once

#include <future>
#include <map>
#include <optional>
#include <string>

// The folder of the save files: one file per component, with its enciphered text.
//
// Files written together take effect together, so that a crash never leaves the price paid and the goods not there:
// all that was written since the start first stands in one further file, safe on the disk, and the next start writes
// the components' files from it again.
//
// Two computers may share a folder that can't be locked. Who opened it last has it; the other one writes no more.
class SaveFolder
{
public:
    using Contents = std::map<std::string, std::string>;  // by component

    // Takes the folder, and completes what a crash or a power cut has left undone.
    void Open();
    bool IsOurs() const;

    // None when there is no such file. Open and Read throw a std::runtime_error when there is one that can't be read:
    // nobody knows what it holds, so nothing may take its place.
    std::optional<std::string> Read(const std::string& component);

    // Writes beside the game, which must not wait for the disk; one lot at a time. Finish tells whether it worked, and
    // waits when it still goes on. If not, all is as before.
    void Begin(const Contents& changed);
    bool IsWriting() const;
    bool Finish();

    // Writes the components' files so that they need the further file no more.
    void Settle();

    // Keeps a file that nobody can read under another name, and logs why.
    void SetAside(const std::string& component, const std::string& reason);

private:
    std::string _owner;  // this run, as the folder names it
    Contents _unsettled, _next;
    std::future<bool> _writing;
};
