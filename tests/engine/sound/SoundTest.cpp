/*
 * Tests sound by listening to what would be heard. The fixture gives the ear a few tones, puts a
 * listener into the scene and adds sources from short texts. The ear then records some seconds
 * while the scene runs, and the tests measure the loudness, the two sides or single frequencies in
 * parts of the recording. Tolerances are wide, since it is the effect that counts and not the
 * exact samples.
 */
#include "tests/Ear.h"

namespace
{
struct SoundTest : testing::Test
{
    Play play;
    Ear ear;

    SoundTest()
    {
        ear.AddTone("tone", 0.5f, {440});
        ear.AddTone("high", 0.5f, {9000});
        ear.AddTone("low", 0.5f, {110});
        ear.AddTone("long", 20, {440, 550});
        play.Add("object ear\n    AudioListener\n");
    }
    // Each call adds a further object, so several sources can sound at once. The scene owns them.
    AudioSource& Source(const std::string& fields)
    {
        return *play.Add("object source\n    AudioSource " + fields + "\n").Get<AudioSource>();
    }
};
}

TEST_F(SoundTest, PlaysOnceAtItsVolumeAndPitchAlsoWhileTimeStandsStill)
{
    auto& source = Source("clip=tone volume=0.5 pitch=-2");
    EXPECT_EQ(ear.Listen(play, 0.1f).Loudness(), 0);  // a source never starts by itself
    Time::SetScale(0);
    source.Play();
    auto heard = ear.Listen(play, 0.5f);
    // At full volume the tones measure about 0.35, so half of that is expected. The pitch of -2
    // doubles the speed: 440 is heard as 880, and the half second of sound is over after 0.25 s.
    EXPECT_NEAR(heard.Part(0.05f, 0.2f).Loudness(), 0.35f / 2, 0.02f);
    EXPECT_GT(heard.Part(0.05f, 0.2f).At(880), 10 * heard.Part(0.05f, 0.2f).At(440));
    EXPECT_LT(heard.Part(0.3f, 0.5f).Loudness(), 0.001f);
    EXPECT_FALSE(source.IsPlaying());

    source.loop = true;
    source.group = "Effects";
    source.Play();
    EXPECT_GT(ear.Listen(play, 1).Part(0.5f, 1).Loudness(), 0.15f);
    Sound::SetGroupVolume("Effects", 0);
    EXPECT_LT(ear.Listen(play, 0.2f).Part(0.1f, 0.2f).Loudness(), 0.001f);
    // The group is audible again, so the silence that follows can only come from the deactivated
    // object.
    Sound::SetGroupVolume("Effects", 1);
    source.Object().SetActive(false);
    EXPECT_LT(ear.Listen(play, 0.2f).Part(0.1f, 0.2f).Loudness(), 0.001f);
}

TEST_F(SoundTest, ComesFromWhereItsObjectStands)
{
    auto& source = Source("clip=tone loop=true isSpatial=true");
    source.Play();
    auto at = [&](Vec2 place)
    {
        source.Object().SetPosition(place);
        // This recording is dropped, so that the change from the old place isn't measured.
        ear.Listen(play, 0.1f);
        return ear.Listen(play, 0.1f);
    };
    auto near = at({0, 0}), left = at({-5, 0}), far = at({15, 0}), gone = at({100, 0});
    EXPECT_NEAR(near.Left(), near.Right(), 0.01f);
    EXPECT_GT(left.Left(), 1.3f * left.Right());
    EXPECT_GT(left.Right(), 0.05f);  // both ears always hear something
    EXPECT_LT(far.Loudness(), 0.6f * near.Loudness());
    EXPECT_GT(far.Loudness(), 0.02f);
    EXPECT_LT(gone.Loudness(), 0.001f);
}

TEST_F(SoundTest, LongPiecesLoopWithoutAGapAndSurviveAVeryLongFrame)
{
    auto& source = Source("clip=long loop=true");
    source.Play();
    auto heard = ear.Listen(play, 21);
    // The short parts also pass over the join at 20 s, where a gap would lower the loudness.
    // PlayedSeconds() counts within the clip, so 21 s give 21 - 20 = 1.
    for (float at = 0.5f; at < 21; at += 0.1f)
        ASSERT_NEAR(heard.Part(at, at + 0.05f).Loudness(), 0.35f, 0.02f) << at;
    EXPECT_NEAR(source.PlayedSeconds(), 1, 0.1f);
    EXPECT_GT(heard.Part(1, 2).Left(), 0.3f);
    // Five seconds are taken in one piece here, and the clip must still be heard after them.
    Sound::Record(5);
    EXPECT_GT(ear.Listen(play, 1).Part(0.5f, 1).Loudness(), 0.3f);
}

TEST_F(SoundTest, FadesOutWhenItGoesAndIsTakenUpWhereItWas)
{
    auto& first = Source("clip=long loop=true fadeOut=2");
    first.Play();
    ear.Listen(play, 3);
    first.Object().Destroy();
    auto leaving = ear.Listen(play, 1);
    EXPECT_GT(leaving.Part(0, 0.1f).Loudness(), 0.3f);
    // Half of the two seconds have passed. The factor is 0.7 and not 0.5, as in a fade of equal
    // power, where the root of 0.5 is about 0.71.
    EXPECT_NEAR(leaving.Part(0.9f, 1).Loudness(), 0.35f * 0.7f, 0.04f);

    auto& second = Source("clip=long loop=true fadeOut=2");
    // The clip had played for 3 s and faded for 1 s. The new source takes it up there, at 4 s, and
    // is back at full volume within a second.
    second.Play(1);
    EXPECT_NEAR(second.PlayedSeconds(), 4, 0.1f);
    EXPECT_NEAR(ear.Listen(play, 1).Part(0.8f, 1).Loudness(), 0.35f, 0.02f);
    second.Stop();
    EXPECT_LT(ear.Listen(play, 2.1f).Part(2, 2.1f).Loudness(), 0.01f);
    // The fade is over, so there is nothing to take up, and without resumes the clip starts anew.
    second.Play(1);
    EXPECT_LT(second.PlayedSeconds(), 0.1f);
    ear.Listen(play, 1);
    second.Stop();
    ear.Listen(play, 2.1f);

    auto& third = Source("clip=long loop=true resumes=true");
    third.Play();
    // One second of playing and two of fading make 3. With resumes the clip goes on from there
    // even after it fell silent, and in another source.
    EXPECT_NEAR(third.PlayedSeconds(), 3, 0.2f);
    EXPECT_GT(ear.Listen(play, 1).Part(0.1f, 1).Loudness(), 0.3f);
}

// Each filter does what its name says, and its effect ends with the component.
TEST_F(SoundTest, FiltersColourWhatTheirObjectPlays)
{
    auto& source = Source("clip=tone");
    auto listen = [&](const std::string& clip)
    {
        source.clip = Sound::Clip(clip);
        source.Play();
        // The tone lasts 0.5 s, which leaves a second in which an echo or reverb can be heard by
        // itself.
        return ear.Listen(play, 1.5f);
    };
    float high = listen("high").Loudness(), low = listen("low").Loudness();
    auto with = [&]<class F>(F& filter, auto test)
    {
        test(filter);
        // The filter goes at once, so it can't colour the next one's result. The last check of the
        // test hears nothing after the tone's end, so no effect is left.
        source.Object().RemoveNow(filter);
    };
    with(source.Object().Add<LowPassFilter>(),
         [&](auto& filter)
         {
             // The cutoff lies between the low tone of 110 and the high one of 9000.
             filter.cutoffFrequency = 1000;
             EXPECT_LT(listen("high").Loudness(), 0.2f * high);
             EXPECT_GT(listen("low").Loudness(), 0.9f * low);
         });
    with(source.Object().Add<HighPassFilter>(),
         [&](auto& filter)
         {
             filter.cutoffFrequency = 1000;
             EXPECT_LT(listen("low").Loudness(), 0.3f * low);
             EXPECT_GT(listen("high").Loudness(), 0.9f * high);
         });
    with(source.Object().Add<EchoFilter>(),
         [&](auto&) { EXPECT_GT(listen("tone").Part(0.75f, 0.95f).Loudness(), 0.03f); });
    with(source.Object().Add<ReverbFilter>(),
         [&](auto&) { EXPECT_GT(listen("tone").Part(0.6f, 0.8f).Loudness(), 0.003f); });
    with(source.Object().Add<ChorusFilter>(),
         [&](auto&) { EXPECT_GT(listen("tone").Part(0.1f, 0.4f).Loudness(), 0.1f); });
    with(source.Object().Add<DistortionFilter>(),
         [&](auto&)
         {
             auto heard = listen("tone").Part(0.1f, 0.4f);
             // 1320 is three times 440, an overtone that distortion adds to the plain tone.
             EXPECT_GT(heard.At(1320), 0.05f * heard.At(440));
         });
    EXPECT_LT(listen("tone").Part(0.6f, 0.8f).Loudness(), 0.001f);
}

TEST_F(SoundTest, ManyAtOnceDontRattle)
{
    for (int i = 0; i < 10; i++)
        Source("clip=tone").Play();
    auto heard = ear.Listen(play, 0.4f).Part(0.1f, 0.4f);
    EXPECT_GT(heard.Loudness(), 0.4f);
    // Ten equal tones in step would add up to ten times a single one. The peaks must stay at about
    // 1, while the whole is still louder than the 0.35 of one source.
    EXPECT_LE(std::ranges::max(heard.left), 1.01f);
}

TEST_F(SoundTest, AnUnknownSoundIsReportedOnceAndNoDeviceMeansSilence)
{
    EXPECT_FALSE(Sound::Clip("no such sound"));
    EXPECT_FALSE(Sound::Clip("no such sound"));
    // Asking for the same name again adds no second error.
    EXPECT_EQ(play.TakeErrors().size(), 1u);
    Source("clip=nothing").Play();
    EXPECT_EQ(play.TakeErrors().size(), 1u);

    auto& source = Source("clip=tone");
    source.Play();
    Sound::Stop();
    EXPECT_FALSE(source.IsPlaying());
    // After Sound::Stop() a source can still be told to play, but it doesn't count as playing.
    source.Play();
    play.Frames(2);
    EXPECT_FALSE(source.IsPlaying());
}
