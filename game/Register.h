#pragma once

// Makes the game's component classes known to content files, room by room. Each function stands in its room's
// Register.cpp.
void RegisterGame();

void RegisterCore();
void RegisterConfig();
void RegisterPlayer();
void RegisterEntities();
void RegisterGameplay();
void RegisterEnemySkills();
void RegisterGates();
void RegisterPresentation();
void RegisterModes();
void RegisterUi();
void RegisterHeroScreens();
void RegisterShopScreens();
void RegisterMapScreens();
void RegisterTrialScreens();
