#pragma once

#include "engine/base/Fields.h"

// The key of a template, in a field that content fills. A key that no template has is reported with its line.
struct TemplateKey : std::string
{
    using std::string::string;
};

template<> struct FieldType<TemplateKey>
{
    static void Read(const Json& from, TemplateKey& value, Fields& f);
    static void Write(std::string& to, const TemplateKey& value, Fields::For)
    {
        FieldText::Write(to, std::string_view(value));
    }
};
