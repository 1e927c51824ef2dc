#pragma once

#include "game/core/Singleton.h"
#include "game/player/CloudDocuments.h"
#include "game/player/PlayerData.h"
#include "game/player/SaveFolder.h"

// Reads and writes the file and the cloud document of one component. It remembers what both hold, so that only changes
// are written.
class SaveLoadService
{
public:
    using Component = std::shared_ptr<BasePlayerComponent>;

    template<class T> static SaveLoadService Of(const char* collection)
    {
        return {std::string(ClassName<T>()), collection, []() -> Component { return std::make_shared<T>(); }};
    }

    // Device

    void FlagToSave() { _isNeedSave = true; }
    bool IsFlagged() const { return _isNeedSave; }

    // Empty when there is no file, or when the file can't be understood; such a file is set aside.
    Component LoadFromDevice(SaveFolder& folder);

    // Adds the file's new content to `changed` and clears the flag. False when the component was not flagged, or has
    // not changed since the last write.
    bool AddChange(const BasePlayerComponent& data, SaveFolder::Contents& changed);
    void ConfirmChange() { std::swap(_written, _text); }

    // Cloud

    const std::string& Collection() const { return _collection; }

    // Empty when there is no document, or when it belongs to another player. Fails when it can't be read.
    Task<Component> Load(CloudDocuments* cloud, std::string playerId) const;

    static std::string ToDocument(const BasePlayerComponent& data);
    bool HasInCloud(const std::string& document) const;
    void ConfirmDocument(const std::string& document);  // the cloud has stored it

private:
    SaveLoadService(std::string name, std::string collection, Component (*make)())
        : _name(std::move(name)), _collection(std::move(collection)), _make(make)
    {
    }

    std::string _name, _collection;
    Component (*_make)();
    bool _isNeedSave = false;
    std::string _written, _text;  // what the file holds, and what it will hold after the write
    std::string _hashInCloud;
};
