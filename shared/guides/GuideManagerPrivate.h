#pragma once

// Shared by the sources of the manager.
namespace GuideManager {

void InitData();  // openFunctions.cpp: locks all functions

}  // namespace GuideManager
