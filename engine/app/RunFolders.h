#pragma once

#include "engine/app/Application.h"

// Where a run keeps its data and finds its content.
class RunFolders
{
public:
    ~RunFolders() { RemovePassing(); }

    // Fills in what the options leave open, and keeps other runs out of the same data. Throws std::runtime_error with a
    // message for the user when that can't be.
    void Prepare(AppOptions& options);

    void RemovePassing();  // data that goes with the run

private:
    std::string _passing;
};
