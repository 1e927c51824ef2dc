#pragma once

#include <functional>
#include <stdexcept>
#include <string_view>

struct FormulaError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

// Works out a formula of the tables, like "round5(1.2 * hp + 3)"; see Table.h. `valueOf` returns the value of a name.
double WorkOutFormula(std::string_view text, const std::function<double(std::string_view name)>& valueOf);

bool IsFormulaName(std::string_view text);
