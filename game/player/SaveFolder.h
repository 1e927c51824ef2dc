#pragma once

#include <map>
#include <optional>
#include <string>

// The folder of the save files: one file per component, with its enciphered text.
//
// What is written together takes effect together, so that a crash never leaves the price paid and the goods not there.
// All that was written since the start first stands in one further file, safe on the disk; the next start finds it and
// writes the components' files from it again. That also spares waiting for the disk once for each of them.
class SaveFolder
{
public:
    using Contents = std::map<std::string, std::string>;  // by component

    // Completes what a crash or a power cut has left undone.
    void Open();

    std::optional<std::string> Read(const std::string& component);

    // False when nothing could be written; then all is as before.
    bool Write(const Contents& changed);

    // Writes the components' files so that they need the further file no more.
    void Settle();

    // Keeps a file that nobody can read under another name, and logs why.
    void SetAside(const std::string& component, const std::string& reason);

private:
    Contents _unsettled;
};
