/*
 * Turns the command line into AppOptions. Parse starts from the defaults and lets each option
 * overwrite its own fields, so the last of repeated options wins. Wrong input leaves as
 * std::invalid_argument with a text for the user, while --help prints the options and ends the
 * program at once.
 */
#include "engine/app/Application.h"
#include "engine/base/Text.h"

#include <fmt/format.h>

#include <cstdio>
#include <cstdlib>
#include <stdexcept>

namespace
{
constexpr const char* USAGE = R"(  --data FOLDER        keep the player's progress there
  --size WIDTHxHEIGHT  of the window
  --silent             without sound
  --opengl             draw as on a graphics card, even without one
  --scene NAME         begin there, not at the title
  --services FILE      keep accounts and cloud there
  --headless           without a display, as fast as it can
  --frames N           end after so many
  --screenshot FILE    written at the end
  --script FILE        pointer and keys to play
  --seed N             throw the same dice again)";

// T sets what is accepted: int for sizes and frames, uint64_t for the seed. The option's name is
// passed just for the message.
template<class T> T ReadNumber(const std::string& option, std::string_view text)
{
    if (auto number = ParseNumber<T>(text))
        return *number;
    throw std::invalid_argument(fmt::format("{} needs a whole number, not \"{}\"", option, text));
}
}

AppOptions AppOptions::Parse(int argc, char** argv)
{
    AppOptions options;
    for (int i = 1; i < argc; i++)
    {
        std::string option = argv[i];
        // Moves the loop's own index on, so that the value isn't read as an option next: in
        // "--frames 60 --silent" i goes from 1 to 2, and the loop continues at 3. It must be
        // called once per option, and only for those that take a value.
        auto value = [&]() -> std::string
        {
            if (i + 1 >= argc)
                throw std::invalid_argument(option + " needs a value");
            return argv[++i];
        };
        if (option == "--help")
        {
            std::puts(USAGE);
            std::exit(0);
        }
        if (option == "--headless")
            options.headless = true;
        else if (option == "--silent")
            options.silent = true;
        else if (option == "--opengl")
            options.openGl = true;
        else if (option == "--frames")
            options.frames = ReadNumber<int>(option, value());
        else if (option == "--screenshot")
            options.screenshot = value();
        else if (option == "--data")
            options.dataFolder = value();
        else if (option == "--services")
            options.servicesFile = value();
        else if (option == "--seed")
            options.seed = ReadNumber<uint64_t>(option, value());
        else if (option == "--script")
            options.script = value();
        else if (option == "--scene")
            options.startScene = value();
        else if (option == "--size")
        {
            std::string size = value();
            auto parts = Split(size, 'x');
            // "1920" gives one part and "1x2x3" three; both are refused before a number is read.
            if (parts.size() != 2)
                throw std::invalid_argument("--size needs a size like 1920x1080, not \"" + size + "\"");
            options.width = ReadNumber<int>(option, parts[0]);
            options.height = ReadNumber<int>(option, parts[1]);
            // The smaller side is held against the lower limit and the larger against the upper,
            // so 1920x10 fails and 16x16384 passes. Without --size, width and height stay 0, which
            // stands for a default size.
            if (std::min(options.width, options.height) < 16 || std::max(options.width, options.height) > 16384)
                throw std::invalid_argument("--size must lie between 16x16 and 16384x16384");
        }
        else
            throw std::invalid_argument("There is no option " + option + ". The options are:\n" + USAGE);
    }
    // 0 is allowed, as it means a run without a limit.
    if (options.frames < 0)
        throw std::invalid_argument("--frames can't be negative");
    return options;
}
