/*
 * Stores components in two stages, so that a crash between two files can't mix old and new
 * progress. Begin writes everything unsettled into one hashed file and only then the changed
 * components' own files; Finish takes the outcome over into memory. After a crash, Open finds the
 * further file and Read prefers its contents. Settle ends the cycle by bringing the own files up
 * to date and removing the further one.
 */
#include "game/player/SaveFolder.h"

#include "engine/base/Crypto.h"
#include "engine/base/Files.h"
#include "game/player/SaveConstant.h"

namespace
{
// Settle checks this limit before each file, so one slow write can still run past it.
constexpr std::chrono::seconds PATIENCE{3};

std::string PathOf(const std::string& name)
{
    return Files::DataFolder() + Constant::DATA_SAVED_FOLDER + name;
}

std::string FileOf(const std::string& component)
{
    return PathOf(component + ".qn");
}

std::string UnsettledFile()
{
    return PathOf("unsettled");
}

// Only a missing file may yield nothing, because callers take that to mean a component without
// saved progress.
std::optional<std::string> ReadIfThere(const std::string& path)
{
    auto content = Files::Read(path);
    if (!content && !Files::IsMissing(path))
        throw std::runtime_error("Your progress is safe, but " + path + " can't be read: has it another owner?");
    return content;
}

// The first line is the hash of the others. Each of those holds a component's name and content.
std::string ToText(const SaveFolder::Contents& contents)
{
    std::string lines;
    // A component's name must hold no blank and its content no line break, or ToContents would cut
    // the line in the wrong place.
    for (auto& [component, content] : contents)
        lines.append(component).append(" ").append(content).append("\n");
    return Crypto::Sha256(lines) + "\n" + lines;
}

std::optional<SaveFolder::Contents> ToContents(std::string_view text)
{
    size_t end = text.find('\n');
    // The hash covers all that follows the first line break, so a file cut off halfway is refused
    // as a whole rather than read in part.
    if (end == std::string_view::npos || Crypto::Sha256(text.substr(end + 1)) != text.substr(0, end))
        return std::nullopt;
    SaveFolder::Contents contents;
    for (auto line : Split(text.substr(end + 1), '\n'))
        if (size_t blank = line.find(' '); blank != std::string_view::npos)
            contents.emplace(line.substr(0, blank), line.substr(blank + 1));
    return contents;
}
}

void SaveFolder::Open()
{
    _unsettled.clear();
    Files::CreateFolder(PathOf(""));
    auto text = ReadIfThere(UnsettledFile());
    if (!text)
        return;
    if (auto contents = ToContents(*text))
        _unsettled = std::move(*contents);
    else
    {
        Log::Error("{} is damaged; the components' own files count", UnsettledFile());
        Files::SetAside(UnsettledFile());
    }
}

std::optional<std::string> SaveFolder::Read(const std::string& component)
{
    if (auto found = _unsettled.find(component); found != _unsettled.end())
        return found->second;
    return ReadIfThere(FileOf(component));
}

void SaveFolder::Begin(const Contents& changed)
{
    _next = changed;
    // Inserting into a map keeps entries that exist, so the new contents win. With A=2 changed and
    // A=1, B=1 unsettled, the result is A=2, B=1.
    _next.insert(_unsettled.begin(), _unsettled.end());
    // If no thread can be started, Finish does the work.
    _writing = std::async(std::launch::async | std::launch::deferred,
                          [changed, next = _next]
                          {
                              Files::CreateFolder(PathOf(""));  // the player may have removed the folder meanwhile
                              if (!Files::Write(UnsettledFile(), ToText(next)))
                                  return errno;
                              // Reached only once the further file is written. A failure here is
                              // not reported, as that file already holds the same contents.
                              for (auto& [component, content] : changed)
                                  Files::Overwrite(FileOf(component), content);
                              return 0;
                          });
}

bool SaveFolder::IsWriting() const
{
    // A deferred task reports `deferred` and not `timeout`, so this answers false and the caller
    // moves on to Finish, which runs the task.
    return _writing.valid() && _writing.wait_for(std::chrono::seconds(0)) == std::future_status::timeout;
}

int SaveFolder::Finish()
{
    // `get` uses up the future, hence one Finish for each Begin. After a failure `_unsettled`
    // keeps its earlier contents.
    int error = _writing.get();
    if (error == 0)
        _unsettled = std::move(_next);
    return error;
}

void SaveFolder::Settle()
{
    if (_unsettled.empty())
        return;
    auto latest = std::chrono::steady_clock::now() + PATIENCE;
    // One file that can't be written keeps the further file in place, since that may hold the only
    // current copy.
    for (auto& [component, content] : _unsettled)
        if (std::chrono::steady_clock::now() > latest || !Files::Write(FileOf(component), content))
            return;
    Files::Remove(UnsettledFile());
    _unsettled.clear();
}

void SaveFolder::SetAside(const std::string& component, const std::string& reason)
{
    std::string path = FileOf(component);
    // The bad content may come from the further file. It is taken out, so that Read no longer
    // returns it, and written to the component's path, so that it is what gets kept aside.
    if (auto unsettled = _unsettled.extract(component))
        Files::Write(path, unsettled.mapped());
    std::string aside = Files::SetAside(path);
    Log::Error("{}: {}{}", path, reason, aside.empty() ? "" : "; it is kept as " + aside);
}
