/*
 * Brings a content folder up to date with the least work. Make compares each output's fingerprint
 * with the one recorded at the last run, removes recorded files that are no longer planned, and
 * makes the rest in several threads. The new record is written at the end.
 */
#include "tools/bake/Output.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"

#include <atomic>
#include <filesystem>
#include <fmt/format.h>
#include <map>
#include <mutex>
#include <set>
#include <thread>

namespace
{
// The inputs of each output: "fingerprint path" lines.
const char* const RECORD = "/.baked";

// A missing record reads as empty, so that everything is made again. Only the first blank splits a
// line, so paths may contain blanks; strtoull stops at that blank.
std::map<std::string, uint64_t> ReadRecord(const std::string& folder)
{
    std::map<std::string, uint64_t> record;
    std::string text = Files::Read(folder + RECORD).value_or("");
    for (auto line : Split(text, '\n'))
        if (size_t blank = line.find(' '); blank != std::string_view::npos)
            record[std::string(line.substr(blank + 1))] = std::strtoull(line.data(), nullptr, 16);
    return record;
}
}

uint64_t FingerprintOf(const std::vector<std::string>& files)
{
    uint64_t all = 0;
    // Each result seeds the next, so the order of the files counts too. An unreadable file counts
    // as empty.
    for (auto& file : files)
        all = Fingerprint(Files::Read(file).value_or(""), all + 1);
    return all;
}

bool Make(const std::vector<Output>& outputs, const std::string& folder)
{
    auto record = ReadRecord(folder);
    std::vector<const Output*> waiting;
    std::set<std::string> planned;
    for (auto& output : outputs)
    {
        planned.insert(output.path);
        auto known = record.find(output.path);
        if (known == record.end() || known->second != output.inputs || !Files::Exists(folder + "/" + output.path))
            waiting.push_back(&output);
        std::filesystem::create_directories(std::filesystem::path(folder + "/" + output.path).parent_path());
    }
    // Only files that this tool has made are removed; there may be others.
    for (auto entry = record.begin(); entry != record.end();)
        if (planned.contains(entry->first))
            entry++;
        else
        {
            Files::Remove(folder + "/" + entry->first);
            entry = record.erase(entry);
        }

    std::mutex lock;
    std::atomic<size_t> next = 0;
    bool succeeded = true;
    auto work = [&]
    {
        for (size_t i; (i = next++) < waiting.size();)
        {
            const Output& output = *waiting[i];
            std::string problem;
            try
            {
                if (!Files::Write(folder + "/" + output.path, output.make()))
                    problem = "can't be written";
            }
            catch (const std::exception& error)
            {
                problem = error.what();
            }
            // Guards the record, the result and the messages; making and writing run outside it.
            std::lock_guard hold(lock);
            if (problem.empty())
                record[output.path] = output.inputs;
            else
            {
                // Forgotten, so the next run tries it again.
                record.erase(output.path);
                succeeded = false;
                fmt::print(stderr, "{}: {}\n", output.path, problem);
            }
        }
    };
    std::vector<std::jthread> helpers;
    // Starts at 1 because this thread works too: 8 cores and 3 waiting outputs give 2 helpers.
    for (size_t i = 1; i < std::min<size_t>(std::thread::hardware_concurrency(), waiting.size()); i++)
        helpers.emplace_back(work);
    work();
    // Joins the helpers, after which the record needs no lock.
    helpers.clear();

    if (!waiting.empty())
        fmt::print("Baked {} of {} content files\n", waiting.size(), outputs.size());
    std::string text;
    for (auto& [path, inputs] : record)
        text += fmt::format("{:016x} {}\n", inputs, path);
    // Written first, so that the successes are kept even when something failed.
    return Files::Write(folder + RECORD, text) && succeeded;
}
