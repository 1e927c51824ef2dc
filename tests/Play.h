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
// Each Play begins on the same morning, with an empty data folder and the same random numbers. It leaves nothing
// behind, except for a picture of the end of a failed test in build/failures/. Logged errors fail the test unless
// TakeErrors has fetched them.
class Play
{
public:
    explicit Play(std::string_view content = {});
    ~Play();
    Play(const Play&) = delete;

    // Adds one object or several, as in a scene's file. Returns the last one.
    SceneObject& Add(std::string_view content, SceneObject* parent = nullptr);

    // Starts the scene of that name and plays on until it has taken over.
    void LoadScene(const std::string& name);

    // The player leaves the game. The next scene begins another run with the same data folder.
    void Quit();

    // Finds an object by name, active or not. Ends the test with a message when there is none.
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

    // Whether an object is shown, what a label says, and whether any visible label says that.
    bool IsShown(std::string_view name) { return Find(name).IsActiveInHierarchy(); }
    const std::string& TextOf(std::string_view name);
    bool Says(const std::string& text) const;

    void Frames(int count = 1);
    void Seconds(float seconds);
    // Plays on until the condition holds. Returns false if it still doesn't after so many seconds of play.
    bool Until(const std::function<bool()>& condition, float seconds = 20);

    // Places are in canvas units. Each action takes as many frames as a quick hand needs.
    void Click(Vec2 at);
    void Click(std::string_view name);  // in the middle of an element, or at an object's place in the world
    void Tap(auto what)                 // and waits, because buttons ignore a second press that comes too soon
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
