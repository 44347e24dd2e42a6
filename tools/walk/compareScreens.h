#pragma once
#include <optional>
#include <string>

// Compares what the player sees at two moments.
namespace layer::walk {

std::string lastingText(std::string text);  // without red dots and times
// Draws all screens anew. The headless host makes nodes only when they are drawn, so a second drawing may
// show more than the first.
void redrawAll();

// The first difference between the texts of all screens at two moments. `isBeside`: of the menu and the like
// instead of the other screens.
struct Difference {
  std::string screen, how;
};
std::optional<Difference> compare(const std::string& one, const std::string& other, bool isBeside = false);
void tellDifference(std::string_view kind, const std::string& one, const std::string& other);

}  // namespace layer::walk
