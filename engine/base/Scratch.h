#pragma once

#include <utility>
#include <vector>

// A list for a short time: within a call, or as its result. The next Scratch uses the same memory again, so that code
// that runs in every frame allocates none.
template<class T> class Scratch : public std::vector<T>
{
public:
    Scratch()
    {
        if (Spare().empty())
            return;
        this->swap(Spare().back());
        Spare().pop_back();
    }
    Scratch(Scratch&& other) noexcept { this->swap(other); }
    ~Scratch()
    {
        this->clear();
        if (this->capacity() > 0)
            Spare().push_back(std::move(*this));
    }

private:
    static std::vector<std::vector<T>>& Spare()
    {
        static auto& spare = *new std::vector<std::vector<T>>;  // never destroyed: the program's end may need it
        return spare;
    }
};
