#pragma once

#include "engine/app/Application.h"

// Prepares the folders for a run's data and content.
class RunFolders
{
public:
    ~RunFolders() { RemovePassing(); }

    // Fills in folders that the options leave open, and keeps other runs out of the same data. Throws
    // std::runtime_error with a message for the user when that fails.
    void Prepare(AppOptions& options);

    void RemovePassing();  // removes the data folder of a headless run

private:
    std::string _passing;
};
