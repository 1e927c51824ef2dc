#include "game/player/SaveLoadService.h"

#include "game/core/HashService.h"
#include "game/player/RijndaelCryptoAlgorithm.h"

namespace
{
// Members of a later version that were read from the cloud can't be renamed for the file, nor the other way round. They
// are kept below this name, where the later version looks for them.
constexpr const char* STRANGERS = "strangers";

using Form = Fields::For;

void Read(const Json& record, BasePlayerComponent& component, Form form)
{
    Fields fields = Fields::Reader(record, form);
    component.Describe(fields);
    for (auto& name : fields.Unknown())
        if (name != STRANGERS)
            component.strangers[form][name] = record[name];
        else if (record[name].is_object())
            Read(record[name], component, form == Form::Cloud ? Form::Save : Form::Cloud);
}

void Write(std::string& text, const BasePlayerComponent& component, Form form)
{
    WriteFields(text, component, form);
    Json more;
    for (auto& [origin, members] : component.strangers)
        if (origin == form)
            more.update(members);
        else
            more[STRANGERS] = members;
    if (!more.empty())
        text.replace(text.size() - 1, 1, "," + more.dump().substr(1));
}
}

SaveLoadService::Component SaveLoadService::LoadFromDevice(SaveFolder& folder)
{
    auto content = folder.Read(_name);
    if (!content)
        return nullptr;
    auto text = RijndaelCryptoAlgorithm::Decrypt(*content);
    auto json = ParseJson(text ? *text : *content);
    if (!json.is_object())
    {
        folder.SetAside(_name, text ? "it holds no record" : "it is damaged, or enciphered under another key");
        return nullptr;
    }
    auto component = _make();
    try
    {
        Read(json, *component, Form::Save);
    }
    catch (const FieldError& error)
    {
        folder.SetAside(_name, std::string("member ") + error.what());
        return nullptr;
    }
    _isNeedSave = !text;  // a plain file becomes an enciphered one
    return component;
}

bool SaveLoadService::AddChange(const BasePlayerComponent& data, SaveFolder::Contents& changed)
{
    if (!std::exchange(_isNeedSave, false))
        return false;
    _text.clear();
    Write(_text, data, Form::Save);
    if (_text == _written)
        return false;
    changed[_name] = RijndaelCryptoAlgorithm::Encrypt(_text);
    return true;
}

Task<SaveLoadService::Component> SaveLoadService::Load(CloudDocuments* cloud, std::string playerId) const
{
    Log::Info("Load from firestore: {}", _name);
    auto component = _make();
    auto document = co_await cloud->GetDocument(_collection, playerId);
    if (!document)
        co_return nullptr;
    if (!document->is_object())
        throw FieldError("a document in " + _collection + " holds no record");
    Read(*document, *component, Form::Cloud);
    co_return component->PlayerId == playerId ? component : nullptr;
}

std::string SaveLoadService::ToDocument(const BasePlayerComponent& data)
{
    std::string fields;
    Write(fields, data, Form::Cloud);
    return fields;
}

bool SaveLoadService::HasInCloud(const std::string& document) const
{
    return Singleton::Of<HashService>().Hash(document) == _hashInCloud;
}

void SaveLoadService::ConfirmDocument(const std::string& document)
{
    _hashInCloud = Singleton::Of<HashService>().Hash(document);
}
