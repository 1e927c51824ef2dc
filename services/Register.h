#pragma once

// Makes the services' component classes and content checks known.
void RegisterServices();
