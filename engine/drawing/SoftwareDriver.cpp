/*
 * Recognises llvmpipe and steers its threads and memory. Find keeps the address of glFinish only
 * when the renderer's name matches, and that pointer doubles as the flag for the other calls:
 * until Find has run, EndRound and ForgetCompiler do nothing. ChooseThreads doesn't look at it, as
 * it comes earlier.
 */
#include "engine/drawing/SoftwareDriver.h"

#include <SDL_opengl.h>
#include <SDL_video.h>
#include <link.h>
#include <sys/mman.h>
#include <unistd.h>

#include <cstdlib>
#include <span>
#include <string>
#include <string_view>
#include <thread>

namespace
{
constexpr int PIXELS_A_THREAD = 450'000;

decltype(&glFinish) s_finish = nullptr;  // only where the processor draws

// Only code is let go: nobody has written there, so it is the same in the file.
int ForgetCode(dl_phdr_info* library, size_t, void*)
{
    if (std::string_view(library->dlpi_name).find("libLLVM") == std::string_view::npos)
        return 0;
    for (auto& part : std::span(library->dlpi_phdr, library->dlpi_phnum))
        if (part.p_type == PT_LOAD && (part.p_flags & PF_X) && !(part.p_flags & PF_W))
        {
            uintptr_t page = uintptr_t(getpagesize()), start = library->dlpi_addr + part.p_vaddr;
            // Rounds inwards to whole pages, so that a page shared with a neighbouring segment
            // stays. With pages of 4096, code from 5000 to 13000 gives 8192 to 12288.
            uintptr_t from = (start + page - 1) / page * page, to = (start + part.p_memsz) / page * page;
            madvise(reinterpret_cast<void*>(from), to - from, MADV_DONTNEED);
        }
    return 0;
}
}

void SoftwareDriver::ChooseThreads(Vec2Int display)
{
    int cores = int(std::thread::hardware_concurrency());
    // 1920 by 1080 gives 2,073,600 / 450,000, so 4 threads if there are as many cores. The inner
    // max is for an unknown core count, which is reported as 0.
    int threads = std::clamp(display.x * display.y / PIXELS_A_THREAD, 1, std::max(cores, 1));
    setenv("LP_NUM_THREADS", std::to_string(threads).c_str(), false);  // whoever starts the game may know better
}

void SoftwareDriver::Find()
{
    auto tell = reinterpret_cast<decltype(&glGetString)>(SDL_GL_GetProcAddress("glGetString"));
    auto* name = tell ? reinterpret_cast<const char*>(tell(GL_RENDERER)) : nullptr;
    bool isThere = name && std::string_view(name).starts_with("llvmpipe");
    s_finish = isThere ? reinterpret_cast<decltype(s_finish)>(SDL_GL_GetProcAddress("glFinish")) : nullptr;
}

bool SoftwareDriver::IsThere()
{
    return s_finish;
}

void SoftwareDriver::EndRound()
{
    if (s_finish)
        s_finish();
}

void SoftwareDriver::ForgetCompiler()
{
    if (s_finish)
        dl_iterate_phdr(ForgetCode, nullptr);
}
