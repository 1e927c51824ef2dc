#include "engine/drawing/Atlas.h"

#include "engine/app/Application.h"
#include "engine/app/Time.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/drawing/Graphics.h"
#include "engine/drawing/PixelTexture.h"
#include "engine/objects/World.h"

#include <deque>
#include <filesystem>
#include <future>
#include <map>

namespace
{
using File = AtlasPicture::File;

constexpr float SMALL_WINDOW = 0.7f, LARGE_WINDOW = 1.05f;  // pixels per canvas unit
constexpr float ENLARGED = 1.6f;                            // how far a version may be stretched
constexpr int BAND = 1 << 16;                               // pixels handed to the graphics card at a time
constexpr int64_t KEPT_UNSEEN = 5 * 60;                     // frames until an unseen atlas is released
constexpr int READ_AHEAD = 8;                               // descriptions read in a frame
constexpr std::string_view EFFECTS = "Effect";

// The pictures of the families that somebody has asked for. Of the others only the paths are known (s_unread).
std::map<std::string, std::shared_ptr<AtlasPicture>, std::less<>> s_pictures;
std::vector<std::shared_ptr<File>> s_files;
std::map<std::string, std::deque<std::string>, std::less<>> s_unread;
std::string s_folder;                          // the content folder that the pictures are from
std::vector<std::shared_ptr<File>> s_earlier;  // the files of the last folder, while the pictures are read anew

std::function<void(std::string, Atlases::Answer)> s_handler;
std::vector<std::shared_ptr<File>> s_requests;  // files whose atlas is still to come

// Files and requests

std::string KeyOf(const File& file)
{
    return file.key + (file.needsWhite ? Atlas::WHITE : "") + (file.needsGrey ? Atlas::GREY : "");
}

void HandOver(const std::shared_ptr<File>& file)
{
    s_handler(KeyOf(*file),
              [file](Asset<Atlas> atlas)
              {
                  bool isLast = atlas->key == KeyOf(*file);  // with all twins that are needed by now
                  if (isLast)
                      std::erase(s_requests, file);
                  if (isLast || !file->atlas)
                      file->atlas = std::move(atlas);
              });
}

void AskFor(const std::shared_ptr<File>& file)
{
    std::erase(s_requests, file);
    s_requests.push_back(file);
    if (s_handler)
        HandOver(file);
}

std::string NameOf(const std::string& path)
{
    size_t begin = path.rfind('/') + 1;
    return path.substr(begin, path.rfind('.') - begin);
}

// A file that is the same in the last folder stays loaded.
std::shared_ptr<File> FileAt(const std::string& path)
{
    std::error_code error;
    for (auto& file : s_earlier)
        if (file->key == NameOf(path) && std::filesystem::equivalent(file->path, path, error))
            return file;
    return std::make_shared<File>();
}

void ReadDescription(const std::string& path)
{
    auto file = FileAt(path);
    file->key = NameOf(path);
    file->path = path;
    file->isSmall = file->key.ends_with(File::SMALL);
    file->about = AtlasFile::Read(path);
    for (auto& about : file->about.pictures)
        for (size_t i = 0; i < std::max<size_t>(about.frames.size(), 1); i++)
        {
            std::string name = about.key;
            if (i > 0)
                name.insert(name.size() - 1, "/" + std::to_string(i));
            auto& picture = s_pictures[name];
            if (!picture)
                picture = std::make_shared<AtlasPicture>();
            picture->name = name;
            picture->size = about.size;
            picture->anchor = about.anchor;
            picture->pixelsPerUnit = file->about.pixelsPerUnit;
            picture->lights = about.lights;
            picture->shape = about.shape;
            if (about.slices.size() == 4)
                picture->slices = {about.slices[0], about.slices[1], about.slices[2], about.slices[3]};
            auto later = std::find_if(picture->versions.begin(), picture->versions.end(),
                                      [&](auto& other) { return other.scale > about.scale; });
            picture->versions.insert(
                later, {file, i < about.frames.size() ? about.frames[i] : AtlasFile::Frame(), about.scale});
        }
    s_files.push_back(file);
    file->about.pictures.clear();  // what the pictures need they have now
}

void ReadNext(decltype(s_unread)::iterator family)
{
    std::string path = std::move(family->second.front());
    family->second.pop_front();
    if (family->second.empty())
        s_unread.erase(family);
    try
    {
        ReadDescription(path);
    }
    catch (const AssetError& error)
    {
        Log::Error("{}", error.what());
    }
}

// Of a picture or a file.
void ReadFamilyOf(std::string_view name)
{
    if (s_folder != Files::ContentFolder())
        Atlases::Reload();
    for (auto family = s_unread.end(); (family = s_unread.find(AtlasFile::FamilyOf(name))) != s_unread.end();)
        ReadNext(family);
}

// An atlas on its way from the disk to its texture, in steps that are short enough for a frame.
class Filling
{
public:
    explicit Filling(std::string key) : _key(std::move(key))
    {
        std::string name = _key.substr(0, _key.find('+'));
        ReadFamilyOf(name);
        auto file = std::ranges::find(s_files, name, &File::key);
        if (file == s_files.end())
            throw UnknownAsset(_key);
        _about = (*file)->about;
        _about.hasWhite &= _key.find(Atlas::WHITE) != _key.npos;
        _about.hasGrey &= _key.find(Atlas::GREY) != _key.npos;
        // Reading takes longer than a frame, so a thread does it. Without a player it happens within the frame, so that
        // every run is the same.
        _reading = std::async(Application::IsHeadless() ? std::launch::deferred : std::launch::async, Read,
                              (*file)->path, _about);
    }

    bool IsReading() const { return _reading.wait_for(std::chrono::seconds(0)) == std::future_status::timeout; }

    // Takes the next step; false when the atlas is complete.
    bool Advance()
    {
        if (_reading.valid())
            std::tie(_pixels, _texture) = _reading.get();
        else if (!_texture)
            _texture = Texture::Create(_about.width, _about.FullHeight());
        else
        {
            int rows = std::min(std::max(BAND / _about.width, 1), _texture->Height() - _row);
            _texture->Upload(0, _row, _about.width, rows, _pixels.data() + size_t(_row) * size_t(_about.width) * 4);
            _row += rows;
        }
        return !_texture || (!_pixels.empty() && _row < _texture->Height());
    }
    Asset<Atlas> Result() const
    {
        return std::make_shared<Atlas>(Atlas{_key, _texture, _about.hasWhite, _about.hasGrey});
    }

private:
    using Contents = std::pair<std::vector<uint8_t>, std::shared_ptr<Texture>>;  // the pixels, or the finished texture
    static Contents Read(std::string path, AtlasFile about)
    {
        if (Graphics::HasCard())
        {
            std::vector<uint8_t> rgba(size_t(about.width) * size_t(about.FullHeight()) * 4);
            about.ReadPixels(path, rgba.data());
            return {std::move(rgba), nullptr};
        }
        // Unpacked directly into the texture: a second piece of memory this large would cost time.
        auto texture = std::make_shared<PixelTexture>(about.width, about.FullHeight());
        auto* rgba = reinterpret_cast<uint8_t*>(texture->Row(0));
        about.ReadPixels(path, rgba);
        texture->Upload(0, 0, about.width, about.FullHeight(), rgba);
        return {{}, texture};
    }

    std::string _key;
    AtlasFile _about;
    std::future<Contents> _reading;
    std::vector<uint8_t> _pixels;
    std::shared_ptr<Texture> _texture;
    int _row = 0;
};

}

const AtlasPicture::Version* AtlasPicture::Choose(float pixels, bool needsWhite, bool needsGrey) const
{
    // A view that zooms in for a moment stretches what is there instead of loading anew. A large window shows
    // everything one size larger.
    float window = Graphics::CanvasToPixels().a;
    bool hasSmall = versions.size() > 1 && versions[0].file->isSmall, isSmall = hasSmall && window <= SMALL_WINDOW;
    float least = pixels / window * (isSmall ? File::SMALL_SCALE : 1) / ENLARGED;
    size_t level = hasSmall && !isSmall;
    while (level + 1 < versions.size() && versions[level].scale < least)
        level++;
    if (window > LARGE_WINDOW && level + 1 < versions.size())
        level++;
    auto sideOf = [](const AtlasFile& about) { return std::max(about.width, about.FullHeight()); };
    while (level > 0 && sideOf(versions[level].file->about) > Graphics::LargestTexture())
        level--;
    const Version& wanted = versions[level];
    if (wanted.frame.width == 0)
        return nullptr;
    File& file = *wanted.file;
    file.seenIn = Time::Frame();
    needsWhite = file.about.hasWhite && (needsWhite || file.needsWhite);
    needsGrey = file.about.hasGrey && (needsGrey || file.needsGrey);
    if (needsWhite != file.needsWhite || needsGrey != file.needsGrey)
    {
        file.needsWhite = needsWhite;
        file.needsGrey = needsGrey;
        file.isAskedFor = false;
    }
    if (!std::exchange(file.isAskedFor, true))
        AskFor(wanted.file);
    if (file.atlas)
        return &wanted;
    for (auto& other : versions)
        if (other.file->atlas)
        {
            other.file->seenIn = Time::Frame();
            return &other;
        }
    return nullptr;
}

std::shared_ptr<const AtlasPicture> Atlases::Find(std::string_view key)
{
    ReadFamilyOf(key);
    auto found = s_pictures.find(key);
    return found == s_pictures.end() ? nullptr : found->second;
}

void Atlases::SetRequestHandler(std::function<void(std::string, Answer)> handler)
{
    s_handler = std::move(handler);
    if (s_handler)
        for (auto& file : std::vector(s_requests))
            HandOver(file);
}

Task<> Atlases::Bring(std::string key, Answer answer)
{
    try
    {
        Filling filling(key);  // the reading begins at once
        co_await NextLoadStep();
        if (filling.IsReading())
            co_await Until([&] { return !filling.IsReading(); });
        while (filling.Advance())
            co_await NextLoadStep();
        answer(filling.Result());
    }
    catch (const AssetError& error)
    {
        Log::Error("Cannot find SpriteAtlas with key '{}'. {}", key, error.what());
    }
}

bool Atlases::AreComplete()
{
    return s_requests.empty();
}

bool Atlases::FinishRequests()
{
    auto requests = std::exchange(s_requests, {});
    for (auto& file : requests)
        try
        {
            file->atlas = Assets::Get<Atlas>(KeyOf(*file));
        }
        catch (const AssetError& error)
        {
            Log::Error("{}", error.what());
        }
    return !requests.empty();
}

void Atlases::ReleaseUnseen()
{
    static const Scene* scene = nullptr;
    static int64_t sceneBegan = 0;
    static bool hasGaps = false;
    if (std::exchange(scene, &World::Active()) != &World::Active())
    {
        sceneBegan = Time::Frame();
        hasGaps = true;
    }
    for (auto& file : s_files)
    {
        bool stays = file->key.starts_with(EFFECTS) && file->seenIn >= sceneBegan;
        if (!file->atlas || stays || file->seenIn + KEPT_UNSEEN >= Time::Frame())
            continue;
        file->atlas = nullptr;
        file->isAskedFor = file->needsWhite = file->needsGrey = false;
        hasGaps = true;
        return;  // only one atlas a frame
    }
    if (hasGaps && AreComplete())  // while something loads, the returned memory would be needed again at once
    {
        hasGaps = false;
        Graphics::ReturnMemory();
    }
}

void Atlases::ReadAhead()
{
    for (int i = 0; i < READ_AHEAD && !s_unread.empty() && AreComplete(); i++)
        ReadNext(s_unread.begin());
}

Asset<Atlas> Atlases::Load(const std::string& key)
{
    Filling filling(key);
    while (filling.Advance())
        ;
    return filling.Result();
}

void Atlases::Reload()
{
    s_folder = Files::ContentFolder();
    auto pictures = std::exchange(s_pictures, {});
    s_earlier = std::exchange(s_files, {});
    s_unread.clear();
    for (auto& path : Files::List(Files::ContentFolder() + "/atlases", ".atlas"))
        s_unread[std::string(AtlasFile::FamilyOf(NameOf(path)))].push_back(path);
    for (auto& [name, picture] : pictures)
        if (picture.use_count() > 1)
        {
            if (auto found = Find(name))
                *picture = *found;
            else
                picture->versions = {{std::make_shared<File>()}};  // it is gone, and nothing is drawn
            s_pictures[name] = picture;
        }
    std::erase_if(s_requests, [](auto& file) { return std::ranges::find(s_files, file) == s_files.end(); });
    s_earlier.clear();
}
