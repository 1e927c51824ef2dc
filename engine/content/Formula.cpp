/*
 * Works out an arithmetic formula while reading it once from left to right, without building a
 * tree. Sum calls Product, Product calls Power and Power calls Single, so the deeper method binds
 * tighter; brackets and function arguments start again at Sum. The methods share the position _at,
 * and each leaves it behind what it has read. Mistakes in the formula end the work with a
 * FormulaError.
 */
#include "engine/content/Formula.h"

#include "engine/base/Text.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace
{
// Also limits how deep the methods can call each other, as each bracket, minus or ^ takes a
// character.
constexpr size_t MAX_LENGTH = 1000;  // characters

bool IsNameStart(char c)
{
    // The cast is needed because isalpha is undefined for negative values, which a char from a
    // UTF-8 text may have.
    return std::isalpha(uint8_t(c)) || c == '_';
}
bool IsNameCharacter(char c)
{
    return std::isalnum(uint8_t(c)) || c == '_';
}

class Formula
{
public:
    using ValueOf = std::function<double(std::string_view name)>;

    Formula(std::string_view text, const ValueOf& valueOf) : _text(text), _valueOf(valueOf) {}

    double Result()
    {
        if (_text.size() > MAX_LENGTH)
            throw FormulaError("the formula is too long");
        double value = Sum();
        // Text is left that no operator joined, as in "2 3".
        if (Next() != '\0')
            Fail();
        return value;
    }

private:
    [[noreturn]] void Fail() const { throw FormulaError("can't read the formula [" + std::string(_text) + "]"); }

    // Skips blanks but leaves the character it returns unread; '\0' stands for the end.
    char Next()
    {
        while (_at < _text.size() && _text[_at] == ' ')
            _at++;
        return _at < _text.size() ? _text[_at] : '\0';
    }
    bool Take(char sign) { return Next() == sign && ++_at; }

    double Sum()
    {
        double value = Product();
        for (;;)
            if (Take('+'))
                value += Product();
            else if (Take('-'))
                value -= Product();
            else
                return value;
    }
    double Product()
    {
        double value = Power();
        for (;;)
            if (Take('*'))
                value *= Power();
            else if (Take('/'))
                value /= Power();
            else
                return value;
    }
    // A minus binds weaker than ^, and ^ groups from the right: -2^2 is -4, and 2^3^2 is 2^9 =
    // 512.
    double Power()
    {
        if (Take('-'))
            return -Power();
        double value = Single();
        return Take('^') ? std::pow(value, Power()) : value;
    }
    double Single()
    {
        char next = Next();
        if (Take('('))
        {
            double value = Sum();
            if (!Take(')'))
                Fail();
            return value;
        }
        size_t start = _at;
        if (IsNameStart(next))
        {
            while (_at < _text.size() && IsNameCharacter(_text[_at]))
                _at++;
            auto name = _text.substr(start, _at - start);
            return Take('(') ? Call(name) : _valueOf(name);
        }
        double value = 0;
        auto [end, error] = std::from_chars(_text.data() + _at, _text.data() + _text.size(), value);
        if (error != std::errc())
            Fail();
        _at = size_t(end - _text.data());
        return value;
    }
    double Call(std::string_view name)
    {
        std::vector<double> values;
        // Sum throws when it finds no value, so values[0] exists below and "round()" fails here.
        do
            values.push_back(Sum());
        while (Take(','));
        if (!Take(')'))
            Fail();
        if (name == "round")
            return std::round(values[0]);
        // 12 gives 5 * round(2.4) = 10, and 13 gives 5 * round(2.6) = 15.
        if (name == "round5")
            return 5 * std::round(values[0] / 5);
        if (name == "floor")
            return std::floor(values[0]);
        if (name == "ceil")
            return std::ceil(values[0]);
        if (name == "min")
            return *std::min_element(values.begin(), values.end());
        if (name == "max")
            return *std::max_element(values.begin(), values.end());
        // choose(2, 10, 20, 30) returns values[2] = 20. The clamp makes an index of 0 give 10 and
        // one of 9 give 30.
        if (name == "choose" && values.size() > 1)
            return values[size_t(std::clamp(values[0], 1.0, double(values.size() - 1)))];
        throw FormulaError("no function \"" + std::string(name) + "\"");
    }

    std::string_view _text;
    const ValueOf& _valueOf;
    size_t _at = 0;
};
}

double WorkOutFormula(std::string_view text, const std::function<double(std::string_view name)>& valueOf)
{
    return Formula(text, valueOf).Result();
}

bool IsFormulaName(std::string_view text)
{
    return !text.empty() && IsNameStart(text[0]) && std::all_of(text.begin(), text.end(), IsNameCharacter);
}
