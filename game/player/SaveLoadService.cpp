/*
 * Carries one component between its object, its enciphered file on the device and its document in
 * the cloud. Unchanged data is recognised by its text on the device and by a hash for the cloud.
 * AddChange only collects what has to be written; the writing is left to the SaveFolder.
 */
#include "game/player/SaveLoadService.h"

#include "game/core/HashService.h"
#include "game/player/RijndaelCryptoAlgorithm.h"

SaveLoadService::Component SaveLoadService::LoadFromDevice(SaveFolder& folder)
{
    auto content = folder.Read(_name);
    if (!content)
        return nullptr;
    auto text = RijndaelCryptoAlgorithm::Decrypt(*content);
    // Text that can't be deciphered is tried as plain JSON. If it is really damaged or under
    // another key, it fails the object check below and is set aside.
    auto json = ParseJson(text ? *text : *content);
    if (!json.is_object())
    {
        folder.SetAside(_name, text ? "it holds no record" : "it is damaged, or enciphered under another key");
        return nullptr;
    }
    auto component = _make();
    try
    {
        ReadFields(json, *component, Fields::For::Save);
    }
    catch (const FieldError& error)
    {
        // One bad member gives up the whole component, so a half-filled one is never returned.
        folder.SetAside(_name, std::string("member ") + error.what());
        return nullptr;
    }
    _isNeedSave = !text;  // a file in plain text is to be enciphered
    return component;
}

bool SaveLoadService::AddChange(const BasePlayerComponent& data, SaveFolder::Contents& changed)
{
    // The flag is cleared before anything reaches the disk, so after a failed write it has to be
    // set again.
    if (!std::exchange(_isNeedSave, false))
        return false;
    _text.clear();
    WriteFields(_text, data, Fields::For::Save);
    // A value that went from 5 to 6 and back to 5 since the last write costs no new one.
    if (_text == _written)
        return false;
    changed[_name] = RijndaelCryptoAlgorithm::Encrypt(_text);
    return true;
}

// Gives null when there is no document or when it names another player, and throws when its
// content can't be read. `playerId` is a copy because it must outlive the wait.
Task<SaveLoadService::Component> SaveLoadService::Load(CloudDocuments* cloud, std::string playerId) const
{
    Log::Info("Load from firestore: {}", _name);
    auto component = _make();
    auto document = co_await cloud->GetDocument(_collection, playerId);
    if (!document)
        co_return nullptr;
    if (!document->is_object())
        throw FieldError("a document in " + _collection + " holds no record");
    ReadFields(*document, *component, Fields::For::Cloud);
    co_return component->PlayerId == playerId ? component : nullptr;
}

std::string SaveLoadService::ToDocument(const BasePlayerComponent& data)
{
    std::string fields;
    WriteFields(fields, data, Fields::For::Cloud);
    return fields;
}

bool SaveLoadService::HasInCloud(const std::string& document) const
{
    return Singleton::Of<HashService>().Hash(document) == _hashInCloud;
}

void SaveLoadService::ConfirmDocument(const std::string& document)
{
    // Call this only once the cloud has the document: from then on HasInCloud answers true for the
    // same text.
    _hashInCloud = Singleton::Of<HashService>().Hash(document);
}
