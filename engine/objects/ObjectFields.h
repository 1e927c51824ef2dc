#pragma once

#include "engine/base/Event.h"
#include "engine/base/Fields.h"
#include "engine/objects/SceneObject.h"

// Finds the object that a reference in the content names. It must belong to the same template. Of several with that
// name the nearest one counts: first below the object itself, then below its parents. "self" is the object itself,
// "root" the template's top object, whatever a variant calls it.
class ObjectScope : public FieldScope
{
public:
    explicit ObjectScope(SceneObject& own) : _own(own) {}
    SceneObject* Find(std::string_view name) const;

private:
    SceneObject& _own;
};

template<class T> struct FieldType<Ref<T>>
{
    static void Read(const Json& from, Ref<T>& value, Fields& f)
    {
        auto* scope = dynamic_cast<ObjectScope*>(f.Scope());
        if (!scope || !from.is_string())
            FieldText::Expected("the name of an object", from);
        const std::string& name = from.get_ref<const std::string&>();
        SceneObject* object = scope->Find(name);
        if (!object)
            throw FieldError("no object \"" + name + "\"");
        if constexpr (std::is_same_v<T, SceneObject>)
            value = object;
        else if (T* component = object->template Get<T>())
            value = component;
        else
            throw FieldError("object \"" + name + "\" lacks the component for this field");
    }
    static void Write(std::string& to, const Ref<T>&, Fields::For) { to += "null"; }
};

// An event field lists actions to call: (panel.Hide, self.Finishing).
void BindActions(const Json& from, Fields& f, const std::function<void(std::function<void()>)>& add);

template<class... A> struct FieldType<Event<A...>>
{
    static void Read(const Json& from, Event<A...>& value, Fields& f)
    {
        BindActions(from, f, [&](std::function<void()> action) { value.Add([action](A...) { action(); }); });
    }
    static void Write(std::string& to, const Event<A...>&, Fields::For) { to += "null"; }
};
