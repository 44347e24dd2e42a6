#pragma once
#include <string>
#include <vector>

// What each play tells is kept beside it, app/plays/NAME.txt, so that a change of what players see shows in the
// commit that makes it.
namespace layer::PlayTranscripts {

bool check(const std::vector<std::string>& plays);  // tells what differs
bool keep(const std::vector<std::string>& plays);   // writes them anew

// What all plays together show that the prefabs of an engine must hold. It is kept like what a play tells.
std::string prefabs();

}  // namespace layer::PlayTranscripts
