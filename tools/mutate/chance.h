#pragma once
#include <filesystem>
#include <random>
#include <set>
#include <string>
#include <vector>

#include "tools/made.h"

// Values by chance. Most are small, so that what records and tables tell belongs together.
namespace layer::mutate {

extern std::mt19937 source;
uint32_t below(size_t limit);
template <class List>
auto& anyOf(List& list) {
  return list[below(std::size(list))];
}

constexpr uint32_t ids = 8;
inline std::vector<int64_t> played;  // the numbers of the play that this round goes on from

double anyFraction();
std::string anyText();
std::string brokenText();
std::string damaged(std::string bytes);

struct AnyValues final : made::Values {
  int64_t number(Kind kind) override;
  double fraction() override { return anyFraction(); }
  std::string text() override { return anyText(); }
  int64_t count(int) override { return below(5); }
};
inline AnyValues anyValues;

std::string contentOf(const std::filesystem::path& path);
void addNumbers(std::string_view text, std::set<int64_t>& numbers);

}  // namespace layer::mutate
