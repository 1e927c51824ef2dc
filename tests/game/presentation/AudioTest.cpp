/*
 * Checks music, sounds and filters by listening to them. Tones of known frequency are registered
 * with the ear, `ear.Listen` lets the scene run for a time and returns what was heard, and the
 * tests measure the loudness of a part of it or the strength of one frequency. Begin() builds a
 * scene with the audio objects; after that the tests move the camera, flip switches, or play
 * sounds by key. Checks often skip the start of a recording, because fades and filters need time
 * to take effect. The player's switches live in a singleton and so outlast a test.
 */
#include "tests/Ear.h"

#include "engine/base/Files.h"
#include "engine/base/Random.h"
#include "game/config/SkillType.h"
#include "game/core/StringExtensions.h"
#include "game/player/PlayerService.h"
#include "game/player/SettingsData.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/AudioPoolManager.h"
#include "game/presentation/EventBasedAudioTriggerer.h"
#include "game/presentation/FilterManager.h"

#include <regex>

namespace
{
// A scene with tones: music of 440 and 550 hertz, sounds of 1000 and 2000.
struct AudioTest : testing::Test
{
    Play play;
    Ear ear;

    AudioTest()
    {
        for (int i : {1, 2})
        {
            // For i = 1 this gives 330 + 110 = 440 hertz for the music and 1000 for the sound, for
            // i = 2 it gives 550 and 2000.
            ear.AddTone("music_" + std::to_string(i), 20, {330.0f + 110 * i, 330.0f + 110 * i});
            ear.AddTone("sfx_tone_" + std::to_string(i), 0.2f, {1000.0f * i});
        }
        play.Add("object camera\n    AudioListener\n");
    }
    // The settings belong to a singleton, so a test that switched them off would silence the next
    // one.
    ~AudioTest() { SetSwitches(true); }

    // Writes the settings directly, without telling the AudioController; what follows them by
    // itself can be tested this way.
    static void SetSwitches(bool areOn)
    {
        auto& setting = *Singleton::Of<PlayerService>().Player.Setting;
        setting.hasEnableMusic = setting.hasEnableSound = areOn;
    }

    // `place` is the component that chooses the music of the whole scene.
    AudioController& Begin(const std::string& others = "", const std::string& place = "MusicPlace music=music_1")
    {
        // The indentation of `others` decides where it lands: 4 spaces make an object of the
        // scene, 8 put it among the audio objects, and 16 continue the line of the MusicController
        // with one more property.
        play.Add("object scene\n"
                 "    use audio\n"
                 "        " +
                 place +
                 "\n"
                 "        object music\n"
                 "            MusicController musicEntries=(music_1, music_2)\n" +
                 others);
        play.Frames(3);
        return AudioController::Instance();
    }
    // Nobody waits for the task, so a test has to let frames pass before it looks for the sound.
    void PlaySound(const std::string& key) { AudioController::Instance().PlaySoundEffectAsync(key, {}).Forget(); }
};
}

TEST_F(AudioTest, ASoundPlaysItsVariantsEachOnceFromTheSameFewSources)
{
    Begin();
    bool wasHigh = false;
    // Counted before the first sound, so the comparison at the end fails if playing leaves
    // additional sources behind.
    size_t sources = World::FindAll<AudioSource>(true).size();
    for (int round = 0; round < 20; round++)
    {
        PlaySound("sfx_tone");
        auto heard = ear.Listen(play, 0.4f);
        // The stronger of the two frequencies tells which variant was played.
        bool isHigh = heard.At(2000) > heard.At(1000);
        EXPECT_GT(heard.At(isHigh ? 2000 : 1000), 0.1f);
        // Rounds form pairs: 0 and 1, 2 and 3. Within a pair both variants must come; from round 1
        // to round 2 the same one may repeat.
        if (round % 2)
            EXPECT_NE(isHigh, wasHigh);
        wasHigh = isHigh;
    }
    EXPECT_EQ(World::FindAll<AudioSource>(true).size(), sources);
}

TEST_F(AudioTest, AHandfulOfCoinsIsNoLouderThanOne)
{
    Begin();
    // Thirty requests within six frames. Those that come too soon after the last start are
    // dropped, which leaves two running sources.
    for (int frame = 0; frame < 6; frame++, play.Frames())
        for (int i = 0; i < 5; i++)
            PlaySound("sfx_tone");
    play.Frames(2);
    EXPECT_EQ(World::FindAll<SoundEffect>().size(), 1u);
    EXPECT_EQ(play.Get<SoundEffect>("sfx_tone").soundEffectContainer.RunningAudioSources().size(), 2u)
        << "one in 50 ms";
}

TEST_F(AudioTest, ThePlayersSwitches)
{
    SetSwitches(false);
    auto& audio = Begin();
    // Both ways to ask for a sound are tried. While sounds are off, not even the SoundEffect
    // object is made.
    PlaySound("sfx_tone");
    audio.PlaySoundEffect("sfx_tone");
    EXPECT_EQ(ear.Listen(play, 0.5f).Loudness(), 0);
    EXPECT_TRUE(World::FindAll<SoundEffect>().empty());

    audio.SetMusicStatus(true);  // the music has gone on without a sound
    // Only the last of four seconds counts, when the fade is over. The sound requested while
    // sounds were off must not be made up for now.
    auto heard = ear.Listen(play, 4).Part(3, 4);
    EXPECT_GT(heard.At(440), 0.3f);
    EXPECT_LT(heard.At(1000), 0.01f);
    audio.SetPaused(true);
    EXPECT_LT(ear.Listen(play, 0.2f).Part(0.1f, 0.2f).Loudness(), 0.001f);
    audio.SetPaused(false);
    EXPECT_GT(ear.Listen(play, 0.2f).Part(0.1f, 0.2f).Loudness(), 0.3f);

    // A source that was muted plays its next sound at full volume.
    audio.SetSoundEffectStatus(true);
    PlaySound("sfx_tone");
    play.Frames(3);
    audio.SetSoundEffectStatus(false);
    ear.Listen(play, 0.5f);
    audio.SetSoundEffectStatus(true);
    // Without music, the loudness measured below is that of the sound alone.
    audio.SetMusicStatus(false);
    PlaySound("sfx_tone");
    EXPECT_GT(ear.Listen(play, 0.2f).Loudness(), 0.2f);
}

TEST_F(AudioTest, MusicChangesWithPlacesAndFadesForThreeSeconds)
{
    Begin("    object boss at=(30, 0)\n        MusicPlace music=music_2 radius=8\n");
    ear.Listen(play, 4);
    auto& camera = play.Find("camera");
    // The boss's place reaches from 22 to 38 along x, so 25 lies inside it.
    camera.SetPosition({25, 0});
    // The fade must go on while the game's time stands still.
    Time::SetScale(0);
    auto change = ear.Listen(play, 4);
    EXPECT_GT(change.Part(1, 1.5f).At(440), 0.1f);
    EXPECT_GT(change.Part(1, 1.5f).At(550), 0.1f);
    // While one piece gives way to the other, the sum must be as loud as the new piece alone: no
    // dip and no swell.
    EXPECT_NEAR(change.Part(1, 1.5f).Loudness(), change.Part(3.5f, 4).Loudness(), 0.05f);
    EXPECT_LT(change.Part(3.2f, 4).At(440), 0.01f);

    // 21 is 9 away from the boss, beyond the radius of 8, yet the old choice still holds; 0 below
    // is far enough to leave.
    camera.SetPosition({21, 0});  // just outside of the place: the music must not change to and fro
    EXPECT_GT(ear.Listen(play, 1).At(550), 0.3f);
    camera.SetPosition({0, 0});
    ear.Listen(play, 1);
    camera.SetPosition({30, 0});  // back before the music has faded out, so it goes on where it was
    ear.Listen(play, 0.1f);
    auto playing = World::FindAll<AudioSource>();
    ASSERT_EQ(playing.size(), 1u);
    // 4 + 1 + 1 + 0.1 seconds since the camera first came to the boss: its music ran on through
    // the short absence and was not restarted.
    EXPECT_NEAR(playing[0]->PlayedSeconds(), 6.1f, 0.2f);
    play.Find("boss").SetActive(false);
    ear.Listen(play, 1);
    AudioController::Instance().SetMusicStatus(false);  // while one piece fades out and the other fades in
    EXPECT_LT(ear.Listen(play, 0.3f).Part(0.1f, 0.3f).Loudness(), 0.001f);
    AudioController::Instance().SetMusicStatus(true);
    // The change begun before the switch has been completed: the scene's own piece is heard, not
    // the boss's.
    EXPECT_GT(ear.Listen(play, 4).Part(3.5f, 4).At(440), 0.3f);
}

TEST_F(AudioTest, MusicGoesOnWhereItWasLeftButAFightBeginsAnew)
{
    ear.AddTone("music_fight", 20, {660, 660});
    Begin("    object fight at=(30, 0)\n        MusicPlace music=music_fight radius=8 beginsAnew=true\n");
    std::vector<float> played;
    // Five seconds at each place outlast the fade, so the one source looked at is that of the new
    // place. The scene's music reaches 5, runs on for 3 while fading out and gets 5 more on
    // return, which makes 13. The fight has beginsAnew and is at 5 both times.
    for (float x : {0, 30, 0, 30})
    {
        play.Find("camera").SetPosition({x, 0});
        ear.Listen(play, 5);
        played.push_back(World::FindAll<AudioSource>().at(0)->PlayedSeconds());
    }
    using testing::FloatNear;
    EXPECT_THAT(played,
                testing::ElementsAre(FloatNear(5, 0.3f), FloatNear(5, 0.3f), FloatNear(13, 0.3f),  // 3 s of fading
                                     FloatNear(5, 0.3f)));
}

TEST_F(AudioTest, MusicGoesOnWhereTheNextSceneHasTheSame)
{
    Begin();
    ear.Listen(play, 5);
    play.Find("scene").Destroy();
    // Half a second without a scene; the music has to bridge it.
    ear.Listen(play, 0.5f);
    Begin();
    auto heard = ear.Listen(play, 3);
    // Slices of a tenth of a second, because a short gap or a new fade-in would vanish in the
    // average of the whole recording.
    for (float at = 0; at < 2.9f; at += 0.1f)
        EXPECT_GT(heard.Part(at, at + 0.1f).Loudness(), 0.25f) << at;
    // 5 + 0.5 + 3 seconds: the time without a scene counts too, so the piece was neither stopped
    // nor restarted.
    EXPECT_NEAR(World::FindAll<AudioSource>().at(0)->PlayedSeconds(), 8.5f, 0.3f);
}

TEST_F(AudioTest, PlacesSoundUntilSoundsAreSwitchedOff)
{
    ear.AddTone("murmur", 1, {700});
    // No Begin() here: the Ambience has to follow the player's setting without the scene's audio
    // objects.
    play.Add(
        "object brook at=(3, 0)\n    AudioSource clip=murmur loop=true isSpatial=true fadeOut=0.1\n    Ambience\n");
    EXPECT_GT(ear.Listen(play, 4).Part(3, 4).Loudness(), 0.1f);
    SetSwitches(false);
    // The fade-out takes 0.1 seconds, so there must be silence after 0.3.
    EXPECT_LT(ear.Listen(play, 0.4f).Part(0.3f, 0.4f).Loudness(), 0.001f);
    SetSwitches(true);
    EXPECT_GT(ear.Listen(play, 2).Part(1, 2).Loudness(), 0.1f);
    play.Find("brook").SetPosition({40, 0});
    EXPECT_LT(ear.Listen(play, 1).Part(0.5f, 1).Loudness(), 0.001f);
}

TEST_F(AudioTest, WhoWalksIsHeardAsTheGroundSounds)
{
    play.Add("object land\n    Ground map=(::::ssss ::::ssss)\n");
    auto& walker = play.Add("object walker at=(1, 1)\n    Footsteps stride=1\n");
    // The music is off, so what is measured is the steps alone.
    Begin().SetMusicStatus(false);
    auto walk = [&](float from, float to)
    {
        float loudest = 0;
        // One frame for each 0.05 units is a walk of 3 units per second; larger jumps could count
        // as being placed rather than walking.
        for (float x = from; x < to; x += 0.05f)
        {
            walker.SetPosition({x, 1});
            loudest = std::max(loudest, ear.Listen(play, 1.0f / 60).Loudness());
        }
        return loudest;
    };
    // A SoundEffect object stays after its sound has ended, so the set grows: after the sand it
    // still holds the stone.
    auto sounds = []
    {
        std::set<std::string> names;
        for (auto* sound : World::FindAll<SoundEffect>())
            names.insert(sound->Object().Name());
        return names;
    };
    EXPECT_GT(walk(1, 5), 0.002f);
    EXPECT_EQ(sounds(), std::set<std::string>{"sfx_step_stone"});
    walk(5, 12);
    EXPECT_EQ(sounds(), (std::set<std::string>{"sfx_step_sand", "sfx_step_stone"}));

    // Lets the last step die away first, so that the next second shows whether a standing walker
    // is silent.
    ear.Listen(play, 1);
    EXPECT_EQ(ear.Listen(play, 1).Loudness(), 0);
    walker.SetPosition({1, 1});  // placed there, not walked
    EXPECT_EQ(ear.Listen(play, 1).Loudness(), 0);
}

TEST_F(AudioTest, TriggersPlayInTheirMoment)
{
    // The AudioPoolManager takes the line of the MusicPlace, so no place chooses music and the 550
    // hertz can only come from the trigger.
    Begin("    object bell at=(4, 0)\n"
          "        EventBasedAudioTriggerer eventEntries=({triggerType=Created audioType=Music audioName=music_2}, "
          "{audioName=sfx_tone}, {triggerType=Enabled audioName=sfx_tone attackOnThisTransform=true})\n",
          "AudioPoolManager");
    EXPECT_GT(ear.Listen(play, 4).Part(3, 4).At(550), 0.3f);  // requested before anything could play
    AudioController::Instance().SetMusicStatus(false);

    PlaySound("sfx_tone");
    ear.Listen(play, 0.5f);
    // Off and on again fires the Enabled entry. The bell is at x = 4, to the right of the
    // listener, and attackOnThisTransform makes the sound come from there.
    play.Find("bell").SetActive(false);
    play.Find("bell").SetActive(true);
    auto follows = ear.Listen(play, 0.4f);
    EXPECT_GT(follows.Right(), 1.2f * follows.Left());
    // What is heard once the bell is gone is not tied to its place: left and right must be alike.
    play.Find("bell").Destroy();
    play.Frames();
    auto stays = ear.Listen(play, 0.4f);
    EXPECT_NEAR(stays.Right(), stays.Left(), 0.01f);
    EXPECT_GT(stays.Right(), 0.1f);

    // An unknown key is reported as an error and doesn't throw. As the list must hold just this
    // one, it also shows that nothing above reported any.
    AudioController::Instance().PlaySoundEffect("sfx_never_played");
    EXPECT_EQ(play.TakeErrors(),
              std::vector<std::string>{"The audio entry does not exists for the key sfx_never_played"});
}

// Deep down in a dungeon another piece plays, until a boss is near.
TEST_F(AudioTest, DynamicMusicGivesWayToTheNextPlace)
{
    ear.AddTone("music_boss", 20, {660, 660});
    Begin("                dynamicMusicEntries=(music_2)\n");
    ear.Listen(play, 1);
    play.Add("object floor\n    EventBasedAudioTriggerer eventEntries=({triggerType=Enabled audioType=Music "
             "audioName=music_2 isDynamic=true})\n");
    EXPECT_GT(ear.Listen(play, 4).Part(3.5f, 4).At(550), 0.3f);
    // Without a position the boss stands at the origin, where the camera is, so its place takes
    // effect at once and wins over the dynamic music.
    play.Add("object boss\n    MusicPlace music=music_boss radius=8\n");
    EXPECT_GT(ear.Listen(play, 4).Part(3.5f, 4).At(660), 0.3f);
}

TEST_F(AudioTest, MusicBehindAWindowIsMuffledAndSilentBehindAnAdvertisement)
{
    // One low and one high part: a filter that muffles takes from the high one, which the ratio
    // below shows.
    ear.AddTone("music_high", 20, {440, 8000});
    ear.AddTone("murmur", 1, {700});
    play.Add("object brook\n    AudioSource clip=murmur loop=true fadeOut=0.1\n    Ambience\n");
    Begin("", "MusicPlace music=music_high");
    ear.Listen(play, 4);
    auto highs = [&]
    {
        auto heard = ear.Listen(play, 0.5f).Part(0.2f, 0.5f);
        // A ratio doesn't depend on the overall volume. The lower bound keeps the division valid
        // when nothing is heard.
        return heard.At(8000) / std::max(heard.At(440), 0.001f);
    };
    float open = highs();
    auto& window = play.Add("object window\n    Hush filter=muffled\n");
    float muffled = highs();
    EXPECT_LT(muffled, open / 2);
    EXPECT_GT(muffled, 0);
    // A Hush without a filter silences music and murmur altogether. The muffling one opened after
    // it must not bring them back.
    auto& advertisement = play.Add("object advertisement\n    Hush\n");
    auto& news = play.Add("object news\n    Hush filter=muffled\n");
    EXPECT_LT(ear.Listen(play, 0.4f).Part(0.2f, 0.4f).Loudness(), 0.001f) << "whatever opens meanwhile";
    PlaySound("sfx_tone");
    EXPECT_GT(ear.Listen(play, 0.2f).Loudness(), 0.1f) << "its own sounds";
    news.Destroy();
    advertisement.Destroy();
    play.Frames();
    // The first window is still open, so the music must return muffled and not fully open.
    EXPECT_NEAR(highs(), muffled, muffled / 10);
    window.Destroy();
    play.Frames();
    EXPECT_NEAR(highs(), open, open / 10);
}

TEST_F(AudioTest, SoundsOfThePlaceComeThroughItsAir)
{
    // Both effects play the same tone and differ only in the template's `sound_outside`, so any
    // difference in the echo comes from that.
    Templates::Add("use sound_outside sfx_blow\n    SoundEffect soundEntries=sfx_tone_1\n");
    Begin("        object air\n            FilterGroup enableReverbFilter=true\n").SetMusicStatus(false);
    for (auto* key : {"sfx_tone", "sfx_blow"})
    {
        PlaySound(key);
        // The tone itself is over by 0.4 seconds, so only an echo can be heard in this part. The
        // std::string makes this a comparison of text and not of pointers.
        EXPECT_EQ(ear.Listen(play, 0.7f).Part(0.4f, 0.7f).Loudness() > 0.005f, key == std::string("sfx_blow"));
    }
}

TEST_F(AudioTest, ARepeatingSoundWaitsRepeatsAndFollows)
{
    Templates::Add("object sfx_cricket\n"
                   "    SoundEffect repeatType=Continuously soundEntries=sfx_tone_1 maxInstances=1\n");
    auto& audio = Begin();
    audio.SetMusicStatus(false);
    auto& target = play.Add("object target\n");
    // Has the cricket's object made, so that it can be found, stopped and then started by hand
    // below.
    PlaySound("sfx_cricket");
    play.Frames(3);
    auto& cricket = play.Get<SoundEffect>("sfx_cricket");
    cricket.Stop();
    EXPECT_FALSE(cricket.Play(target));  // the first sound comes after a wait
    EXPECT_FALSE(cricket.Play());
    // Just short of the shortest wait of 1.76 seconds.
    EXPECT_EQ(ear.Listen(play, 1.7f).Loudness(), 0);
    // 100 slices of 0.2 seconds are 20 seconds. With the longest wait of 5 there are at least 4
    // sounds; with the shortest about 11, each of which may fall into two slices, hence 22.
    int sounds = 0;
    for (int i = 0; i < 100; i++)
        sounds += ear.Listen(play, 0.2f).Loudness() > 0.05f;
    EXPECT_GE(sounds, 4);  // the shortest wait is 1.76 s, the longest 5
    EXPECT_LE(sounds, 22);

    audio.SetSoundEffectStatus(false);
    // Twelve seconds are more than two of the longest waits, so a cricket that went on sounding
    // would be caught.
    EXPECT_EQ(ear.Listen(play, 12).Part(1, 12).Loudness(), 0);
    audio.SetSoundEffectStatus(true);

    ASSERT_TRUE(play.Until([&] { return !cricket.soundEffectContainer.RunningAudioSources().empty(); }));
    Ref<AudioSource> source = cricket.soundEffectContainer.RunningAudioSources().front()->audioSource;
    cricket.Stop();
    EXPECT_EQ(source->Object().Position(), (Vec2{}));
    // Listens for longer than the longest wait, so silence means that the repeating has ended and
    // isn't merely between two sounds.
    EXPECT_EQ(ear.Listen(play, 6).Part(1, 6).Loudness(), 0);
}

TEST_F(AudioTest, FiltersAreAddedInTheirOrderAndReplaceEarlierOnes)
{
    play.Add("object filters\n"
             "    FilterManager\n"
             "    object cave\n"
             "        FilterGroup enableReverbFilter=true orderReverbFilter=2 enableLowPassFilter=true "
             "lowPassFilter={cutoffFrequency=900}\n"
             "    object none\n"
             "        FilterGroup\n");
    auto& filters = FilterManager::Instance();
    auto& object = play.Add("object sound\n    EchoFilter\n");
    // An unknown name gives false and one error, and leaves the object's EchoFilter alone.
    EXPECT_FALSE(filters.SetFilter(object, "attic"));
    EXPECT_EQ(play.TakeErrors().size(), 1u);
    EXPECT_TRUE(object.Get<EchoFilter>());
    EXPECT_TRUE(filters.SetFilter(object, "cave"));
    auto all = object.GetAll<AudioFilter>();
    // Two and not three: the EchoFilter that the object had before is gone.
    ASSERT_EQ(all.size(), 2u);
    EXPECT_EQ(dynamic_cast<LowPassFilter&>(*all[0]).cutoffFrequency, 900);
    EXPECT_TRUE(dynamic_cast<ReverbFilter*>(all[1]));
    // A group with nothing enabled is valid and removes all filters.
    EXPECT_TRUE(filters.SetFilter(object, "none"));
    EXPECT_TRUE(object.GetAll<AudioFilter>().empty());
}

// For each way to pick the next entry: which entries may follow each other.
TEST_F(AudioTest, PicksTheNextClip)
{
    using Picks = std::vector<int>;
    constexpr int ROUNDS = 200;
    struct Case
    {
        const char* type;
        int entries;
        std::function<bool(const Picks&)> holds;
    };
    // adjacent_find returns the end when no two neighbours are equal.
    auto neverTwice = [](const Picks& picks) { return std::ranges::adjacent_find(picks) == picks.end(); };
    auto all = [](int entry)
    { return [entry](const Picks& picks) { return std::ranges::count(picks, entry) == ROUNDS; }; };
    auto eachInTurn = [](const Picks& picks)
    {
        for (size_t i = 0; i < picks.size(); i++)
            if (picks[i] != int(i % 3))
                return false;
        return true;
    };
    // Cuts the picks into threes, each of which must hold three different entries. 200 isn't a
    // multiple of 3, so the last two picks are not looked at.
    auto eachOncePerRound = [](const Picks& picks)
    {
        for (size_t i = 0; i + 3 <= picks.size(); i += 3)
            if (std::set(picks.begin() + long(i), picks.begin() + long(i) + 3).size() != 3)
                return false;
        return true;
    };
    // Entry 2 has weight 0.2 and entry 1 has 1, so about a fifth as many picks are expected; 0.7
    // leaves room for chance. Entry 0 has no weight given and is left out.
    auto byWeight = [](const Picks& picks)
    { return std::ranges::count(picks, 2) < std::ranges::count(picks, 1) * 0.7; };
    // The cases with a single entry matter because there is no other to change to: a rule against
    // repeats must still give entry 0 each time.
    for (auto& [type, entries, holds] : std::vector<Case>{
             {"None", 3, all(0)},
             {"SequentialType", 3, eachInTurn},
             {"RandomType", 2, neverTwice},
             {"RandomType", 1, all(0)},
             {"RandomButPickOnce", 3, eachOncePerRound},
             {"RandomButPickOnce", 3, neverTwice},
             {"RandomButPickOnce", 1, all(0)},
             {"RandomWeightedType", 3, byWeight},
             {"RandomWeightedType", 1, all(0)},
             {"RandomDynamicWeightForFairness", 3, neverTwice},
         })
    {
        auto& scene = Begin().Object();
        std::string list = "{audioName=a audioFile=sfx_tone_1}";
        // With three entries this adds b with weight 1 and c with weight 0.2. All share one file,
        // as the picks are told apart by name.
        for (int i = 1; i < entries; i++)
            list += ", {audioName=" + std::string(1, char('a' + i)) +
                    " audioFile=sfx_tone_1 weight=" + (i == 2 ? "0.2" : "1") + "}";
        auto& sound = *play.Add("object sound\n    SoundEffect selectNextType=" + std::string(type) +
                                " soundEntries=(" + list + ")\n")
                           .Get<SoundEffect>();
        // The sound was added outside the audio objects, so it is registered with their controller
        // by hand before it plays.
        play.Get<SoundEffectController>().Register(sound);
        Picks picks;
        for (int i = 0; i < ROUNDS; i++)
            picks.push_back(sound.Play()->entry->audioName[0] - 'a');
        EXPECT_TRUE(holds(picks)) << type << " with " << entries << ": " << testing::PrintToString(picks);
        sound.Object().Destroy();
        // The parent is the whole scene that Begin() made. Without removing it, the next case
        // would have two of them.
        scene.Parent()->Destroy();
        play.Frames();
    }
}

// Every sound that code or content names exists, and so do those of all skills and bosses.
TEST_F(AudioTest, EveryKeyThatIsNamedIsHeard)
{
    std::set<std::string> keys;
    // A key ends in a letter or digit, so a final underscore is left to the suffix checked below.
    std::regex key("sfx_[a-z0-9_]*[a-z0-9]");
    for (auto* folder : {"/game", "/engine", "/content/scenes", "/content/templates", "/content/tables"})
        for (auto& path : Files::List(SourcePath(folder)))
        {
            std::string text = *Files::Read(path);
            // What follows tells a key from a pattern: "sfx_abc_*" matches as "sfx_abc" with "_*"
            // after it and is skipped, as is one that goes on with "_{".
            for (std::sregex_iterator found(text.begin(), text.end(), key), end; found != end; ++found)
                if (auto next = found->suffix().str().substr(0, 2); next[0] != '*' && next != "_*" && next != "_{")
                    keys.insert(found->str());
        }
    // Keeps the test from passing with little to check, should the search find no files or the
    // pattern stop matching.
    EXPECT_GE(keys.size(), 36u);
    // Skills without a sound of their own. A skill that is added later and not listed here needs
    // one.
    std::set silent{SkillType::None,       SkillType::Carpenter,       SkillType::TreasureHunter,
                    SkillType::StrongBody, SkillType::SharedKnowledge, SkillType::ArmyTraining,
                    SkillType::SteadyAim,  SkillType::HealingOrb};
    for (auto skill : AllOf<SkillType>())
        if (!silent.contains(skill))
            keys.insert("sfx_skill_" + StringExtensions::ToSnakeCase(ToText(skill)));
    Json figures = Json::parse(*Files::Read(SourcePath("/content/art/figures/figures.json")));
    for (auto& [id, figure] : figures.items())
        if (id.starts_with('3'))
            keys.insert("sfx_boss_" + id);

    // With music on, each key would seem to be heard.
    Begin().SetMusicStatus(false);
    for (auto& name : keys)
    {
        PlaySound(name);
        EXPECT_GT(ear.Listen(play, 0.7f).Loudness(), 0.002f) << name;
    }
}

TEST_F(AudioTest, ThePlacesAreHeard)
{
    for (const char* scene : {"WorldMap", "TutorialMap"})
    {
        play.LoadScene(scene);
        auto both = ear.Listen(play, 8).Part(5, 8);
        // The scene's murmur can't be taken out of the recording, so the scene is started again
        // and the same seconds are compared.
        play.LoadScene(scene);  // the same moments again, without music
        AudioController::Instance().SetMusicStatus(false);
        auto murmur = ear.Listen(play, 8).Part(5, 8);
        // Back on, so that the first recording of the next scene has its music.
        AudioController::Instance().SetMusicStatus(true);
        EXPECT_GT(murmur.Loudness(), 0.001f) << scene;
        EXPECT_GT(both.Loudness(), murmur.Loudness() * 1.5f) << scene;
    }
}
