#pragma once

#include "engine/objects/SceneObject.h"

class InitializerLoadingPanel;

// Starts the game, one step after the other, then waits for the player and takes him to his first scene.
class Initializer : public Component
{
public:
    // Where this player's game goes on.
    static const char* FirstScene();

    void Describe(Fields& f) override;

protected:
    void OnStarted() override { Start().Forget(); }

private:
    Task<> Start();
    Task<> InitializeGameAsync();
    Task<> Login(int32_t authMethod);
    void Report(float value);  // 0 to 1
    void LoadScene();

    int32_t _targetFrameRate = 60;
    Ref<InitializerLoadingPanel> _initializerLoadingPanel;
};
