#pragma once

// Shared by the sources of the manager.
namespace layer::GuideManager {

void lockAll();  // openFunctions.cpp: locks all functions

}  // namespace layer::GuideManager
