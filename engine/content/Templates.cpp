/*
 * Keeps the templates of the content folder as parsed lines under their keys and builds scene
 * objects from them. Builder works in two phases: Raise creates objects and components and notes
 * each component line as waiting, then SetFields fills the components in that order. After that
 * the authoring step runs, and the object goes to its parent or into a scene. The waiting entries
 * point into the parsed lines, so these must stay unchanged between Raise and SetFields. Templates
 * are loaded at the first lookup and again when the content folder changes.
 */
#include "engine/content/Templates.h"

#include "engine/app/Time.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/content/Assets.h"
#include "engine/content/TemplateKey.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "engine/objects/Registry.h"
#include "engine/physics/Physics2D.h"

#include <map>

namespace
{
constexpr double BUILD_BUDGET = 0.006;  // seconds of each frame that go into building a scene

struct Source
{
    ContentLine line;
    std::string path;
};
std::map<std::string, Source, std::less<>> s_templates;
std::string s_loadedFrom;  // the content folder of s_templates

const Source* FindTemplate(std::string_view key)
{
    // Reload empties the map, so a Source pointer from before a change of folder is no longer
    // valid.
    if (s_loadedFrom != Files::ContentFolder())
        Templates::Reload();
    if (auto found = s_templates.find(key); found != s_templates.end())
        return &found->second;
    // For "sfx_skill_fire" this tries "sfx_skill_fire*", then "sfx_skill_fir*" and so on down to
    // "s*". A template named just "*" is never reached, and an empty key finds no pattern.
    for (size_t length = key.size() + 1; length-- > 1;)  // the longest match counts: "sfx_skill_*" before "sfx_*"
        if (auto found = s_templates.find(std::string(key.substr(0, length)) + "*"); found != s_templates.end())
            return &found->second;
    return nullptr;
}

bool IsObject(const ContentLine& line)
{
    return line.word == "object" || line.word == "use";
}

// The key of the template that begins on this line; empty when none does.
std::string KeyOf(const ContentLine& line)
{
    // "object Button" has the key "Button", and "use Button OkButton" has the key "OkButton", its
    // second value.
    return line.word == "object" ? line.Value() : line.word == "use" ? line.Value(1) : "";
}

// Creates all objects and components first, then sets their fields, so that fields can name anything of the same
// template.
class Builder
{
public:
    explicit Builder(std::vector<std::string>* problems = nullptr) : _problems(problems) {}

    std::shared_ptr<SceneObject> Raise(const ContentLine& line, const std::string& path, SceneObject* parent)
    {
        if (line.word == "use")
        {
            const Source* source = FindTemplate(line.Value());
            if (!source)
            {
                Report(path, line, "no template \"" + line.Value() + "\"");
                return nullptr;
            }
            // The depth stays raised while the template's children are built, so a circle through
            // a child is found as well. The 21st level is refused.
            if (++_depth > 20)
            {
                Report(path, line, "templates use each other in a circle");
                _depth--;
                return nullptr;
            }
            auto object = Raise(source->line, source->path, parent);
            _depth--;
            if (!object)
                return nullptr;
            if (line.values.size() > 1 && line.Value(1) != "off")
                object->SetName(line.Value(1));
            // Comes after the template's own lines, so the fields written below this "use" are set
            // later and win over those of the template.
            Extend(*object, line, path);
            return object;
        }
        auto object = std::make_shared<SceneObject>();
        object->SetName(line.Value());
        if (parent)
            object->SetParent(parent, false);
        Extend(*object, line, path);
        return object;
    }

    void SetFields()
    {
        Writers writers;
        // One component can wait several times, once for each line that names it. Later lines
        // overwrite the fields they give and leave the others as the earlier lines set them.
        for (auto& waiting : _waiting)
        {
            Scope scope(*this, waiting);
            Fields fields = Fields::Reader(waiting.line->fields, Fields::For::Content, &scope);
            waiting.component->Describe(fields);
            for (auto& name : fields.Unknown())
                scope.Report(waiting.line->word + " has no field \"" + name + "\"");
            if (_problems)
                CheckWriters(scope, waiting, writers);
        }
        _waiting.clear();
    }

private:
    // Owns nothing: the object must keep the component, and the caller the line and the path,
    // until SetFields has run.
    struct Waiting
    {
        Component* component;
        const ContentLine* line;
        const std::string* path;
    };
    class Scope : public ObjectScope
    {
    public:
        Scope(Builder& builder, const Waiting& waiting)
            : ObjectScope(waiting.component->Object()), _builder(builder), _waiting(waiting)
        {
        }
        void Report(const std::string& problem) override { _builder.Report(*_waiting.path, *_waiting.line, problem); }

    private:
        Builder& _builder;
        const Waiting& _waiting;
    };

    // Remembers which object changes which text or picture. If two objects change the same one, one of them meant
    // another object of that name.
    using Writers = std::map<const SceneObject*, const SceneObject*>;
    static void CheckWriters(Scope& scope, const Waiting& waiting, Writers& writers)
    {
        auto* writer = &waiting.component->Object();
        for (auto& [field, value] : waiting.line->fields.items())
        {
            auto* named = value.is_string() ? scope.Find(value.get_ref<const std::string&>()) : nullptr;
            if (!named || named == writer || !(named->Get<Label>() || named->Get<Image>()))
                continue;
            // try_emplace keeps the first writer, so later ones are reported against it. Several
            // fields of one object may name the same target.
            if (auto* first = writers.try_emplace(named, writer).first->second; first != writer)
                scope.Report(fmt::format("{}={} belongs to \"{}\" already", field, named->Name(), first->Name()));
        }
    }

    void Report(const std::string& path, const ContentLine& line, const std::string& problem)
    {
        std::string text = fmt::format("{}:{}: {}", path, line.number, problem);
        if (_problems)
            _problems->push_back(text);
        else
            Log::Error("{}", text);
    }

    void Place(SceneObject& object, const ContentLine& line, const std::string& path)
    {
        // Starts from the present placement, so a "use" line with just at=(3, 4) moves the object
        // and keeps the scale and turn of its template.
        struct Placement
        {
            Vec2 at, scale{1, 1};
            float turn = 0;
            std::string layer;
            FIELDS(at, scale, turn, layer)
        } place{object.LocalPosition(), object.LocalScale(), object.LocalRotation()};
        ReportingScope scope;
        scope.report = [&](const std::string& problem) { Report(path, line, problem); };
        ReadFields(line.fields, place, Fields::For::Content, &scope);
        object.SetLocalPosition(place.at);
        object.SetLocalScale(place.scale);
        object.SetLocalRotation(place.turn);
        if (auto layer = Physics2D::FindLayer(place.layer))
            object.SetLayer(*layer);
        else if (!place.layer.empty())
            Report(path, line, "no layer \"" + place.layer + "\"");
        // Value 0 is the key or name. In a "use" line value 1 may be a new name, so there it is
        // not reported.
        for (size_t i = 1; i < line.values.size(); i++)
            if (line.Value(i) == "off" || line.Value(i) == "on")
                object.SetActive(line.Value(i) == "on");
            else if (line.word != "use" || i > 1)
                Report(path, line, "\"" + line.Value(i) + "\" says nothing here");
    }

    // As SceneObject::Find, but searches only the first `brought` children, which came with the template: two new
    // children may have the same name.
    static SceneObject* FindBrought(const SceneObject& object, size_t brought, std::string_view name)
    {
        auto children = object.Children().first(brought);
        for (auto& child : children)
            if (child->Name() == name)
                return child.get();
        for (auto& child : children)
            if (auto* found = child->Find(name))
                return found;
        return nullptr;
    }

    void Extend(SceneObject& object, const ContentLine& line, const std::string& path)
    {
        Place(object, line, path);
        // Counted before this line adds children. An "object" line that names a child from the
        // template changes that child, while any other adds a new one. A freshly made object has
        // brought 0, so its lines never merge with each other.
        size_t brought = object.Children().size();
        for (auto& child : line.children)
        {
            if (IsObject(child))
            {
                SceneObject* known = child.word == "object" ? FindBrought(object, brought, child.Value()) : nullptr;
                known ? Extend(*known, child, path) : void(Raise(child, path, &object));
                continue;
            }
            auto factory = Components::Find(child.word);
            if (!factory)
            {
                Report(path, child, "no component \"" + child.word + "\"");
                continue;
            }
            // Made first because its type is known only from the instance. If the object already
            // has a component of exactly this type, the line sets fields on that one and fresh is
            // dropped, unless the line says "another".
            auto fresh = factory();
            Component* component = nullptr;
            for (auto& known : object.Components())
                if (Component& a = *known, &b = *fresh; typeid(a) == typeid(b))
                    component = &a;
            if (!component || child.Value() == "another")
            {
                component = fresh.get();
                object.Attach(std::move(fresh));
            }
            if (!child.children.empty())
                Report(path, child.children.front(), "a component has fields, no lines below it");
            if (!child.values.empty() && (child.values.size() > 1 || child.Value() != "another"))
                Report(path, child, "\"" + child.Value() + "\" says nothing here: a component has name=value fields");
            _waiting.push_back({component, &child, &path});
        }
    }

    std::vector<Waiting> _waiting;
    std::vector<std::string>* _problems;
    int _depth = 0;
};

void RunAuthoringStep(SceneObject& root)
{
    for (auto* component : root.GetAllInChildren<Component>(true))
        World::Author(*component);
}

SceneObject& PutInPlay(std::shared_ptr<SceneObject> object, SceneObject* parent, bool active)
{
    if (!object)
        throw AssetError("nothing can be built from what the log names");
    // A template that is "off" stays off even if the caller asks for an active object. The object
    // is switched off before it gets its parent and its authoring step, and takes its final state
    // only when both are done.
    active = active && object->IsActive();
    object->SetActive(false);
    object->SetParent(parent, false);
    RunAuthoringStep(*object);
    object->SetActive(active);
    return *object;
}

}

SceneObject& Templates::Instantiate(const std::string& key, SceneObject* parent, bool active)
{
    const Source* source = FindTemplate(key);
    if (!source)
        throw UnknownAsset(key);
    Builder builder;
    auto object = builder.Raise(source->line, source->path, nullptr);
    // The object takes the key that was asked for, so one made from "sfx_*" for "sfx_click" is
    // named "sfx_click".
    if (object)
        object->SetName(key);
    // Raise returns null before it has made anything, so after a failure nothing waits here and
    // PutInPlay throws.
    builder.SetFields();
    return PutInPlay(std::move(object), parent, active);
}

bool Templates::Exists(std::string_view key)
{
    return FindTemplate(key) != nullptr;
}

std::vector<std::string> Templates::Keys()
{
    FindTemplate("");
    std::vector<std::string> keys;
    for (auto& [key, source] : s_templates)
        keys.push_back(key);
    return keys;
}

void FieldType<TemplateKey>::Read(const Json& from, TemplateKey& value, Fields& f)
{
    FieldType<std::string>::Read(from, value, f);
    // An empty key is allowed and means that the field names no template. A key that matches a
    // pattern like "sfx_*" counts as existing.
    if (!value.empty() && !Templates::Exists(value))
        throw FieldError("there is no template \"" + value + "\"");
}

// Searches the lines as written, each child before its brothers, and does not follow a "use" into
// the template it names.
static const ContentLine* FindPart(const ContentLine& line, std::string_view name)
{
    for (auto& child : line.children)
        if (KeyOf(child) == name)
            return &child;
        else if (auto* found = FindPart(child, name))
            return found;
    return nullptr;
}

std::string Templates::PlaceOf(const std::string& key, std::string_view part)
{
    const Source* source = FindTemplate(key);
    if (!source)
        throw UnknownAsset(key);
    auto* line = FindPart(source->line, part);
    return fmt::format("{}:{}", source->path, (line ? *line : source->line).number);
}

SceneObject& Templates::InstantiateText(std::string_view text, SceneObject* parent)
{
    static const std::string path = "(text)";
    auto lines = ParseContent(text, path);
    if (lines.size() != 1 || !IsObject(lines[0]))
        throw ContentError("one object expected");
    Builder builder;
    auto object = builder.Raise(lines[0], path, nullptr);
    builder.SetFields();
    return PutInPlay(std::move(object), parent, true);
}

void Templates::Add(std::string_view text)
{
    // Loads the folder's templates first. Otherwise the first lookup would call Reload, which
    // clears the map and with it what is added here.
    FindTemplate("");
    for (auto& line : ParseContent(text, "(text)"))
    {
        // The key has to be read before the line is moved into the map. A template of the same key
        // is replaced.
        std::string key = KeyOf(line);
        s_templates.insert_or_assign(key, Source{std::move(line), "(text)"});
    }
}

void Templates::Reload(std::vector<std::string>* problems)
{
    s_loadedFrom = Files::ContentFolder();
    s_templates.clear();
    auto report = [&](const std::string& problem)
    { problems ? problems->push_back(problem) : Log::Error("{}", problem); };
    for (auto& path : Files::List(Files::ContentFolder() + "/templates", ".txt"))
    {
        try
        {
            // The file is parsed as a whole before its first template is stored, so a ContentError
            // leaves out this file and the others still load.
            for (auto& line : LoadContent(path))
            {
                std::string key = KeyOf(line);
                if (key.empty())
                    report(fmt::format("{}:{}: a template begins with \"object\" and its key", path, line.number));
                else if (!s_templates.try_emplace(key, Source{std::move(line), path}).second)
                    report(fmt::format("{}: a second template \"{}\"", path, key));
            }
        }
        catch (const ContentError& error)
        {
            report(error.what());
        }
    }
}

static std::string ScenePath(const std::string& name)
{
    return Files::ContentFolder() + "/scenes/" + name + ".txt";
}

bool Templates::HasScene(const std::string& name)
{
    return Files::Exists(ScenePath(name));
}

// A coroutine that goes on after its caller has returned, so it takes its arguments by value.
// progress is called without a check and must hold a function.
Task<std::unique_ptr<Scene>> Templates::BuildScene(std::string name, std::function<void(float)> progress,
                                                   CancelToken token)
{
    std::string path = ScenePath(name);
    if (!HasScene(name))
        throw UnknownAsset(name);
    auto lines = LoadContent(path);
    auto scene = std::make_unique<Scene>();
    scene->name = name;
    Builder builder;
    double began = Time::RealNow();
    for (size_t i = 0; i < lines.size(); i++)
    {
        if (!IsObject(lines[i]))
            Log::Error("{}:{}: a scene holds objects", path, lines[i].number);
        else if (auto object = builder.Raise(lines[i], path, nullptr))
        {
            builder.SetFields();
            RunAuthoringStep(*object);
            scene->roots.push_back(std::move(object));
        }
        progress(float(i + 1) / float(lines.size()));
        // The time is checked between roots, so a single large root is never split. With roots of
        // 4 ms each, the second brings the time to 8 ms and the rest waits for the next frame. No
        // waiting entry is left then, so a Reload during the pause does no harm to the builder.
        if (Time::RealNow() - began > BUILD_BUDGET)
        {
            co_await NextFrame(token);
            began = Time::RealNow();
        }
    }
    co_return scene;
}

void Templates::Check(std::vector<std::string>& problems)
{
    // The layers come first because Place looks them up for each object.
    Physics2D::LoadLayers(&problems);
    size_t before = problems.size();
    Reload(&problems);
    if (problems.size() > before)
        return;  // else everything that an unreadable file holds would be reported as missing, too
    Builder builder(&problems);
    auto raise = [&](const ContentLine& line, const std::string& path)
    {
        // The object lives until the end of the lambda, just long enough for SetFields, which
        // needs its components. Nothing is authored or put into the world.
        auto object = builder.Raise(line, path, nullptr);
        builder.SetFields();
    };
    for (auto& [key, source] : s_templates)
        raise(source.line, source.path);
    for (auto& path : Files::List(Files::ContentFolder() + "/scenes", ".txt"))
    {
        try
        {
            for (auto& line : LoadContent(path))
                if (IsObject(line))
                    raise(line, path);
                else
                    problems.push_back(fmt::format("{}:{}: a scene holds objects", path, line.number));
        }
        catch (const ContentError& error)
        {
            problems.push_back(error.what());
        }
    }
    // unique removes only neighbours that are equal, so the sort has to come first.
    std::sort(problems.begin(), problems.end());
    problems.erase(std::unique(problems.begin(), problems.end()), problems.end());  // a part used in many places
}

namespace
{
Task<> Run(std::shared_ptr<SceneLoading> loading, std::string name, bool additive)
{
    try
    {
        co_await NextLoadStep();
        auto scene = co_await Templates::BuildScene(name, [loading](float share) { loading->progress = share; }, {});
        loading->progress = 1;
        if (additive)
            loading->added = &World::AddScene(std::move(scene));
        else
        {
            // The scene is replaced later, and the callback then sets done. Returning here keeps
            // the last line from setting it too early.
            World::Replace(std::move(scene), [loading] { loading->done = true; });
            co_return;
        }
    }
    catch (const std::exception& error)
    {
        // Set before done, so that whoever waits for done finds the error already there. It is not
        // thrown on, since the task is started with Forget.
        loading->error = error.what();
        Log::Error("Scene \"{}\" can't be loaded: {}", name, error.what());
    }
    loading->done = true;
}
}

std::shared_ptr<SceneLoading> SceneLoading::Start(std::string name)
{
    // The task holds its own share of loading, so the caller may drop the returned pointer while
    // the scene is still being built.
    auto loading = std::make_shared<SceneLoading>();
    Run(loading, std::move(name), false).Forget();
    return loading;
}

std::shared_ptr<SceneLoading> SceneLoading::StartAdditive(std::string name)
{
    auto loading = std::make_shared<SceneLoading>();
    Run(loading, std::move(name), true).Forget();
    return loading;
}
