/*
 * Plays the whole way of a content update, from publishing to the next start of the game. Files
 * are put into `fresh`, Publish turns them into a catalogue and files in `published`, and
 * UpdateCatalogsAsync fetches them into the data folder's `updates`. There the note "used" names
 * the update in play and "tried" one whose check was begun. Between starts the tests damage or
 * remove some of these files and look at which content the game then uses.
 */
#include "game/core/AssetCatalogManager.h"
#include "engine/base/Crypto.h"
#include "engine/base/Files.h"
#include "engine/content/Localization.h"
#include "services/ContentUpdates.h"

#include "tests/Play.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace
{
// An installed game, and newer content that somebody publishes for it.
struct AssetCatalogManagerTest : testing::Test
{
    // Has to stay the first member: members are built in order, and the folders below are asked
    // for once the play exists.
    Play play;
    const std::string own = Files::ContentFolder(), fresh = Files::DataFolder() + "/fresh",
                      published = Files::DataFolder() + "/services.db-content";

    void Put(const std::string& path, const std::string& text)
    {
        Files::CreateFolder(fs::path(fresh + "/" + path).parent_path());
        // After PutOwn this path may be a link to the game's own file. The tests rely on the write
        // replacing the link, not going through it, since PutWith needs the original text again
        // later.
        ASSERT_TRUE(Files::Write(fresh + "/" + path, text));
    }
    // Fills `fresh` with the game's whole content as links, so that a test need only replace the
    // files that shall differ. Call it before PutWith or PutRed: a link can't be made where a file
    // already stands.
    void PutOwn()
    {
        for (auto& path : Files::List(own))
        {
            std::string copy = fresh + path.substr(own.size());
            fs::create_directories(fs::path(copy).parent_path());
            fs::create_symlink(path, copy);
        }
    }
    void PutWith(const std::string& path, const std::string& from, const std::string& to)
    {
        // Starts from the game's own text, not from `fresh`, so that repeated calls replace the
        // same words. The check fails the test if those words have been changed in the content.
        std::string text = Files::Read(own + "/" + path).value_or("");
        ASSERT_NE(text.find(from), text.npos) << path;
        Put(path, text.replace(text.find(from), from.size(), to));
    }
    void PutRed(const std::string& path)
    {
        auto atlas = AtlasFile::Read(own + "/" + path);
        atlas.hasWhite = atlas.hasGrey = false;
        std::vector<uint8_t> rgba(size_t(atlas.width) * size_t(atlas.height) * 4);
        // Four bytes a pixel: the first and the last are set, which makes it red and opaque. Green
        // and blue stay zero.
        for (size_t i = 0; i < rgba.size(); i += 4)
            rgba[i] = rgba[i + 3] = 255;
        Put(path, atlas.Pack(std::move(rgba)));
    }
    // The files that were downloaded, not linked.
    std::vector<std::string> Downloaded()
    {
        // Unchanged files are links in the update, so those that aren't links were fetched. The
        // notes "used" and "tried" are plain files and turn up here too.
        std::vector<std::string> names;
        for (auto& path : Files::List(Files::DataFolder() + "/updates"))
            if (!fs::is_symlink(path))
                names.push_back(fs::path(path).filename());
        return names;
    }
    void Start()
    {
        // Quitting and loading the first scene again stands for a restart of the game, which is
        // when updates are looked for.
        play.Quit();
        play.LoadScene("Start");
        ASSERT_TRUE(play.Until([&] { return play.IsShown("tap_to_start"); }));
        play.Seconds(1);  // it begins in the dark
    }
};
}

TEST_F(AssetCatalogManagerTest, WhatIsPublishedIsOnTheScreenAtTheNextStart)
{
    auto isRed = [&]
    {
        // A point on the title's hill, which PutRed paints over.
        Color hill = play.Picture().At(40, 700);
        return hill.r > 0.9f && hill.g < 0.1f;
    };
    Start();
    EXPECT_TRUE(play.Says("Press to begin"));
    EXPECT_FALSE(isRed());

    PutOwn();
    PutWith("texts/English/General.txt", "Press to begin", "Come in");
    PutRed("atlases/Title_hill@small.atlas");
    ASSERT_TRUE(ContentUpdates::Publish(fresh, published));
    auto expectIt = [&](const char* when)
    {
        Start();
        EXPECT_TRUE(play.Says("Come in")) << when;
        EXPECT_TRUE(isRed()) << when;
        // Just the two changed files were fetched, beside the note. All the others must be links.
        EXPECT_THAT(Downloaded(), testing::UnorderedElementsAre("General.txt", "Title_hill@small.atlas", "used"));
    };
    expectIt("at first");
    // Takes the links away and leaves the fetched files. The next start has to bring the update
    // back into play.
    for (auto& path : Files::List(Files::DataFolder() + "/updates"))
        if (fs::is_symlink(path))
            fs::remove(path);
    expectIt("after a backup that keeps no links");
    // From here on nothing can be fetched, so the third start must live on what is stored.
    fs::remove_all(published);
    expectIt("without a network");

    // What has mistakes never comes into play, and what was there before stays.
    fs::remove_all(fresh);
    Put("tables/HeroConfig.txt", "items: (((");
    ASSERT_TRUE(ContentUpdates::Publish(fresh, published));
    Start();
    EXPECT_THAT(play.TakeErrors(), testing::Contains(testing::HasSubstr("mistakes in it")));
    EXPECT_TRUE(play.Says("Come in"));
    Start();
    EXPECT_TRUE(play.Says("Come in")) << "and it isn't tried again";

    // The game has changed, so that the update is no longer meant for it.
    std::string updates = Files::DataFolder() + "/updates/", note = *Files::Read(updates + "used");
    // The note begins with the update's name, up to the first space. Changing its last character
    // gives another name of the same length, as if the update belonged to a different game.
    std::string name = note.substr(0, note.find(' ')), before = name;
    before.back() = name.back() == '0' ? '1' : '0';
    fs::rename(updates + name, updates + before);
    // Folder and note are changed alike, so that they still fit each other and differ only from
    // the game.
    ASSERT_TRUE(Files::Write(updates + "used", before + note.substr(name.size())));
    fs::remove_all(published);
    Start();
    EXPECT_TRUE(play.Says("Press to begin"));
    // The update that no longer fits is cleared away, together with its note "used".
    EXPECT_THAT(Downloaded(), testing::ElementsAre("tried"));
}

// The connection may break at any time, and be gone at the next start.
TEST_F(AssetCatalogManagerTest, HalfAnUpdateWaitsForTheRest)
{
    Put("first.txt", "here");
    Put("second.txt", "lost on the way");
    ASSERT_TRUE(ContentUpdates::Publish(fresh, published));
    // Published files are named by the SHA-256 of their content, which is how the test finds the
    // one to lose.
    std::string second = published + "/" + Crypto::Sha256("lost on the way");
    ASSERT_TRUE(Files::Remove(second));
    for (auto* catalogue : {"/catalogue.json", "/gone.json"})
    {
        // The first round renames the catalogue to itself and changes nothing; the second one
        // hides it, like a lost connection. In both the file already fetched must stay.
        Files::Rename(published + "/catalogue.json", published + catalogue);
        AssetCatalogManager::UpdateCatalogsAsync(0, 1, [](float) {}).Forget();
        play.Seconds(1);
        EXPECT_THAT(Downloaded(), testing::ElementsAre("first.txt")) << catalogue;
    }
    // The one error is from the first round, where the catalogue lists a file that can't be had.
    EXPECT_EQ(play.TakeErrors().size(), 1u) << "no network is no error";
}

// An update without mistakes can still be more than the game bears, on the title already. It has to live until it has a
// newer one.
TEST_F(AssetCatalogManagerTest, ANewerUpdateIsFetchedBeforeTheLastOneIsUsedAgain)
{
    // Runs one update as at a start and returns whether the game has gone over to new content.
    auto updates = [&]
    {
        Files::SetFolders(Files::DataFolder(), own);  // as at each start
        std::vector<std::string> folders;
        AssetCatalogManager::UpdateCatalogsAsync(0, 1, [&](float) { folders.push_back(Files::ContentFolder()); })
            .Forget();
        // Two reports are awaited: at the first the game must still be on its own content, at the
        // second the choice is made.
        EXPECT_TRUE(play.Until([&] { return folders.size() == 2; }));
        EXPECT_EQ(folders.at(0), own);
        return folders.at(1) != own;
    };
    PutOwn();
    for (auto* text : {"Come in", "Sit down"})
    {
        PutWith("texts/English/General.txt", "Press to begin", text);
        ASSERT_TRUE(ContentUpdates::Publish(fresh, published));
        EXPECT_TRUE(updates());
        // The texts must have been read again with the new content, not just its folder set.
        EXPECT_EQ(Localization::Text("General", "tap_to_start"), text);
    }

    // The game may also end while it checks an update: by a power cut, or by the update's fault.
    std::string store = Files::DataFolder() + "/updates/", used = *Files::Read(store + "used");
    std::string name = used.substr(0, used.find(' '));
    // The name once in "tried" means one check that didn't end, which may have been a power cut,
    // so the update gets another chance. The name twice means it happened again, and the update is
    // left alone.
    for (auto& ends : {name, name + name})
    {
        Files::Remove(store + "used");
        Files::Write(store + "tried", ends);
        EXPECT_EQ(updates(), ends == name);
    }
}

TEST_F(AssetCatalogManagerTest, ABrokenUpdateChangesNothing)
{
    Put("physics.txt", "# nothing else");
    ASSERT_TRUE(ContentUpdates::Publish(fresh, published));
    std::string catalogue = *Files::Read(published + "/catalogue.json");
    // For each published file there is now a copy with a 0 before its name. The case that puts a 0
    // before the digest thus finds a file, but one whose content doesn't match.
    for (auto& path : Files::List(published))
        fs::copy(path, published + "/0" + fs::path(path).filename().string());  // not what its name says
    // Each case replaces the first `from` in the catalogue by `to`; `error` is a part of the error
    // expected, or empty if the update is passed over quietly. The order matters at the end: the
    // catalogue comes unchanged twice, first to be checked and refused, then to be skipped because
    // it was tried.
    struct
    {
        std::string from, to, error;
    } cases[] = {
        {"}", "", "a record"},
        {"\"key\":\"", "\"key\":\"../../", "isn't content"},
        {"\"digest\":\"", "\"digest\":\"0", "missing or damaged"},
        {"\"game\":\"", "\"game\":\"1", ""},
        {"\"time\":", "\"time\":-", ""},
        {"", "", "mistakes in it"},
        {"", "", ""},  // and isn't tried again
    };
    for (auto& [from, to, error] : cases)
    {
        // A new copy each time, so that the damage of one case doesn't reach the next.
        std::string text = catalogue;
        ASSERT_TRUE(Files::Write(published + "/catalogue.json", text.replace(text.find(from), from.size(), to)));
        std::vector<float> reports;
        AssetCatalogManager::UpdateCatalogsAsync(1, 2, [&](float value) { reports.push_back(value); }).Forget();
        play.Seconds(1);
        // The last report is the same however the update ends, so whoever waits for the progress
        // isn't left hanging by a failure.
        EXPECT_EQ(reports.back(), 4) << from << error;
        EXPECT_EQ(Files::ContentFolder(), own) << from << error;
        auto errors = play.TakeErrors();
        // One error at most for each case, even though several files or records may be affected.
        EXPECT_EQ(errors.size(), error.empty() ? 0u : 1u) << from << error;
        EXPECT_TRUE(error.empty() || errors.at(0).find(error) != std::string::npos) << errors.at(0);
    }
}
