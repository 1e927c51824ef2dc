#pragma once

#include "engine/tasks/Wait.h"

#include <functional>
#include <map>
#include <stdexcept>
#include <string>

// A loaded piece of content, shared by all who asked for it and kept as long as one of them holds it.
template<class T> using Asset = std::shared_ptr<const T>;

// An asset can't be loaded. UnknownAsset means that no asset has the key.
struct AssetError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};
struct UnknownAsset : AssetError
{
    explicit UnknownAsset(const std::string& key) : AssetError("there is no asset \"" + key + "\"") {}
};

// Content by key. Each kind of asset has one source, registered by the room that knows it.
class Assets
{
public:
    // Throws UnknownAsset or AssetError.
    template<class T> using Source = std::function<Asset<T>(const std::string& key)>;

    template<class T> static void Provide(Source<T> source) { Of<T>().source = std::move(source); }

    // Never finishes inside the call, even if the asset is loaded already, but may finish within the same frame.
    template<class T> static Task<Asset<T>> Load(std::string key, CancelToken token = {})
    {
        co_await NextLoadStep(token);
        co_return Get<T>(key);
    }

    // Loads inside the call: for content that refers to other content.
    template<class T> static Asset<T> Get(const std::string& key)
    {
        auto& store = Of<T>();
        auto found = store.loaded.find(key);
        if (found != store.loaded.end())
            if (auto asset = found->second.lock())
                return asset;
        if (!store.source)
            throw UnknownAsset(key);
        Asset<T> asset = store.source(key);
        store.loaded[key] = asset;
        return asset;
    }

private:
    template<class T> struct Store
    {
        Source<T> source;
        std::map<std::string, std::weak_ptr<const T>, std::less<>> loaded;
    };
    template<class T> static Store<T>& Of()
    {
        static Store<T> store;
        return store;
    }
};
