#pragma once

#include "tests/Common.h"

#include "engine/app/Application.h"
#include "engine/app/Input.h"
#include "engine/app/Time.h"
#include "engine/content/Templates.h"
#include "engine/drawing/Graphics.h"

// Plays a small scene of the test's own, without display or sound, frame by frame and as fast as it can:
//
//     TEST(Door, OpensWhenTapped)
//     {
//         Play play("object door at=(960, 540)\n"
//                   "    Door isLocked=no\n");
//         play.Click({960, 540});
//         play.Seconds(0.5f);
//         EXPECT_TRUE(play.Get<Door>("door").IsOpen());
//     }
//
// Begins with an empty data folder and the same random numbers each time, and leaves nothing behind but, when the test
// failed, a picture of its end in build/failures/. Errors that were logged fail the test unless it took them.
class Play
{
public:
    explicit Play(std::string_view content = {});
    ~Play();
    Play(const Play&) = delete;

    // One object or several, as in a scene's file. Answers the last one.
    SceneObject& Add(std::string_view content, SceneObject* parent = nullptr);

    // Starts the scene of that name and plays on until it has taken over.
    void LoadScene(const std::string& name);

    // The player leaves the game. What comes next is its next run, with the same data folder.
    void Quit();

    // By name, anywhere, active or not. The test ends with a message when there is no such thing.
    SceneObject& Find(std::string_view name);
    template<class T> T& Get(std::string_view name)
    {
        T* found = Find(name).GetInChildren<T>(true);
        return found ? *found : throw std::runtime_error("\"" + std::string(name) + "\" has no such component");
    }
    template<class T> T& Get()
    {
        T* found = World::Find<T>(true);
        return found ? *found : throw std::runtime_error("the scene has no such component");
    }

    // Whether a thing is shown, what a label says, and whether any that is shown says that.
    bool IsShown(std::string_view name) { return Find(name).IsActiveInHierarchy(); }
    const std::string& TextOf(std::string_view name);
    bool Says(const std::string& text) const;

    void Frames(int count = 1);
    void Seconds(float seconds);
    // Until it holds; false when it still doesn't after so many seconds of play.
    bool Until(const std::function<bool()>& condition, float seconds = 20);

    // Places are canvas units. Each lets the frames pass that a quick hand takes.
    void Click(Vec2 at);
    void Click(std::string_view name);  // in the middle of an element, or where a thing of the world stands
    void Tap(auto what)                 // and wait: buttons don't hear a nervous finger twice
    {
        Click(what);
        Seconds(0.5f);
    }
    void Drag(Vec2 from, Vec2 to, float seconds = 0.2f);
    void Press(Key key);
    void Type(const std::string& text);

    Screenshot Picture() const;
    void SavePicture(const std::string& path) const;

    // The errors logged since the last call.
    std::vector<std::string> TakeErrors() { return std::exchange(_errors, {}); }

private:
    std::vector<std::string> _errors;
};
