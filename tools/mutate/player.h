#pragma once
#include <string_view>
#include <vector>

#include "screens/PanelScript.h"

// A player who does anything at random, and logs in and out with any account.
namespace layer::mutate {

inline constexpr double today = 1772445600;  // Monday, 2 March 2026, at 10:00
inline constexpr double aFrame = 0.125;      // in seconds; it can be added up without rounding

std::vector<const PanelClass*> screens();  // those that open without being handed anything
std::string_view nameOf(const PanelClass& panel);
void openPanel(const PanelClass& panel);
// Whether that node shows, and no other screen covers it.
bool reaches(std::string_view screen, std::string_view node);

void actAtRandom();
void passTime();

void logIn(int64_t account);
void openAll();  // as the server does: functions are locked until then
void logOut();

}  // namespace layer::mutate
