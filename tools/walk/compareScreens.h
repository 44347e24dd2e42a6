#pragma once
#include <optional>
#include <string>

// What the player sees, compared.
namespace layer::walk {

std::string lastingText(std::string text);  // red dots and times come and go
// What is drawn for the second time may show otherwise here, as nodes come into being while they are drawn.
void redrawAll();

// The first thing that two looks show otherwise, on the screens or on what stands beside them.
struct Difference {
  std::string screen, how;
};
std::optional<Difference> compare(const std::string& one, const std::string& other, bool isBeside = false);
void tellDifference(std::string_view kind, const std::string& one, const std::string& other);

}  // namespace layer::walk
