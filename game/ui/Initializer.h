#pragma once

#include "engine/objects/SceneObject.h"

class InitializerLoadingPanel;

// Starts the game, one step after the other. Then it waits for the player and loads the first scene.
class Initializer : public Component
{
public:
    // The scene in which this player goes on.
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
