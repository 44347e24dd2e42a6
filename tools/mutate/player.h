#pragma once
#include <string_view>
#include <vector>

#include "screens/PanelScript.h"

// A player who does anything, and comes and goes as anybody.
namespace layer::mutate {

inline constexpr double today = 1772445600;  // Monday, 2 March 2026, at 10:00
inline constexpr double aFrame = 0.125;      // adds up without rounding

std::vector<const PanelClass*> screens();  // that need nothing handed to them
std::string_view nameOf(const PanelClass& panel);
void openPanel(const PanelClass& panel);
bool reaches(std::string_view screen, std::string_view node);

void actAtRandom();
void passTime();

void logIn(int64_t account);
void openAll();  // functions are locked until the server opens them
void logOut();

}  // namespace layer::mutate
