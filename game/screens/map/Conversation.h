#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ObjectFields.h"

// Shows what somebody says while the game goes on, one letter a frame.
class Conversation : public Component
{
public:
    // Shows a line of the tutorial's dialogs. Returns false when there is no such line.
    bool Say(int32_t dialogId);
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
    float _timeToRead = 0;  // seconds of game time, counted from the last letter on
};
