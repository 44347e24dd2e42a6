#pragma once
#include <filesystem>

namespace layer {

// Throws, with file and line, when the servers' files in that folder call two things by one name, or a name in braces there
// can never mean anything.
void checkAnswerNames(const std::filesystem::path& folder);

}  // namespace layer
