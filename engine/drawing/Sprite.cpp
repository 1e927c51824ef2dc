/*
 * Turns keys into sprites in two ways: Get loads on demand and logs a failure, while Read loads at
 * once and passes it on as a FieldError.
 */
#include "engine/drawing/Sprite.h"

#include "engine/base/Log.h"

SpriteRef::SpriteRef(std::string_view atlas, std::string_view name) : _key(fmt::format("{}[{}]", atlas, name)) {}

const Sprite* SpriteRef::Get() const
{
    // The flag is set before loading, so a key that failed isn't tried and logged at each call.
    if (!_sprite && !_key.empty() && !std::exchange(_asked, true))
        try
        {
            _sprite = Assets::Get<Sprite>(_key);
        }
        catch (const AssetError& error)
        {
            Log::Error("{}", error.what());
        }
    return _sprite.get();
}

void FieldType<SpriteRef>::Read(const Json& from, SpriteRef& value, Fields& f)
{
    std::string key;
    FieldType<std::string>::Read(from, key, f);
    try
    {
        value = key.empty() ? SpriteRef() : SpriteRef(Assets::Get<Sprite>(key));
    }
    catch (const AssetError& error)
    {
        throw FieldError(error.what());
    }
}
