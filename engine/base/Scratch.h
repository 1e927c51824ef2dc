#pragma once

#include <utility>
#include <vector>

// A list that is only needed for a moment: within a call, or as its answer. Its memory serves the next one, so that
// what runs all the time asks for none.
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
        static auto& spare = *new std::vector<std::vector<T>>;  // never goes: the program's end may need it
        return spare;
    }
};
