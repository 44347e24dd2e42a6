#pragma once
#include <string>
#include <vector>

// The output of each play is kept beside it, in app/plays/NAME.txt. So a commit that changes what players see
// shows that.
namespace layer::PlayTranscripts {

bool check(const std::vector<std::string>& plays);  // prints where the output differs; true: nowhere
bool keep(const std::vector<std::string>& plays);   // stores the output of now; true: all plays ran

// Lists the nodes that an engine's prefabs must have, from all plays and screens. The list is kept like a
// play's output.
std::string prefabs();

}  // namespace layer::PlayTranscripts
