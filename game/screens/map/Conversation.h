#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"
#include "engine/tasks/Task.h"

// Somebody says something while the game goes on, a letter a frame.
class Conversation : public Component
{
public:
    // A line of the tutorial's dialogs; false when there is no such line.
    bool Say(int32_t dialogId);
    void Say(SpriteRef speaker, std::string words);
    // Some lines, each until it is read.
    Task<> Tell(int32_t from, int32_t to);
    void ShowAll();  // for players who read faster
    void Hide() { Object().SetActive(false); }

    bool IsTextRunning() const { return Object().IsActive() && _timeToRead > 0; }  // or is still being read

    FIELDS_OF(Component, _portrait, _words)

protected:
    void OnUpdate() override;

private:
    Ref<Image> _portrait;
    Ref<Label> _words;
    size_t _shownLetters = 0;
    float _timeToRead = 0;  // seconds of game time, once all letters are there
};
