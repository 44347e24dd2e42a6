#pragma once
#include <filesystem>
#include <random>
#include <set>
#include <string>
#include <vector>

#include "tools/generatedData.h"

// Random values. Most numbers are small or stand in numbersOfPlay, so that ids in records and tables often
// match.
namespace layer::mutate {

extern std::mt19937 randomSource;
uint32_t randomBelow(size_t limit);
template <class List>
auto& anyOf(List& list) {
  return list[randomBelow(std::size(list))];
}

constexpr uint32_t smallIds = 8;
// All numbers in this round's play or in the test's tables. Empty if tables are filled at random.
inline std::vector<int64_t> numbersOfPlay;

double anyFraction();
std::string anyText();
std::string brokenText();
std::string damaged(std::string bytes);

struct RandomValues final : generatedData::ValueSource {
  int64_t number(FieldKind kind) override;
  double fraction() override { return anyFraction(); }
  std::string text() override { return anyText(); }
  int64_t count(int) override { return randomBelow(5); }
};
inline RandomValues randomValues;

// The text of a file; addNumbers() collects all numbers in a text.
std::string contentOf(const std::filesystem::path& path);
void addNumbers(std::string_view text, std::set<int64_t>& numbers);

}  // namespace layer::mutate
