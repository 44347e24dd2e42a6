#pragma once
#include <functional>
#include <span>
#include <string>
#include <string_view>

#include "core/List.h"
#include "core/str.h"

namespace layer {

// Texts, as UTF-8. Characters are counted, not bytes.

// The pieces between the delimiters, also the empty ones. They point into the text. An empty delimiter gives
// none.
List<std::string_view> split(std::string_view text, std::string_view delimiter);
// Not for a temporary text: the pieces would outlive it.
template <std::same_as<std::string> Text>
void split(Text&& passing, std::string_view delimiter) = delete;

int64_t characterCount(std::string_view text);
// The characters from `first` to `last`, counted from 1. Negative numbers count from the end: -1 is the last.
std::string substring(std::string_view text, int64_t first, int64_t last = -1);
double displayWidth(std::string_view text);  // a Chinese character counts 1, a Latin letter 0.5

std::string twoDigits(int64_t number);                          // "07"
int64_t toWhole(std::string_view text, int64_t otherwise = 0);  // `otherwise` if the text is no whole number

// The text of the key that stands at `index` in the list, with its places filled; "" if there is none.
std::string textAt(
    std::span<const std::string_view> keys, int64_t index, std::initializer_list<Piece> arguments = {});

// Numbers

std::string shortNumber(int64_t number);  // "9999", "12k", "1230M"
std::string shortNumber(double number);
template <std::integral T>
std::string shortNumber(T number) {
  return shortNumber(int64_t{number});
}

int64_t rounded(double number);  // an exact half goes to the even neighbour
double rounded(double number, int64_t decimals);

namespace math {

// Whole numbers. A result that is too large for one becomes the largest or smallest one.
int64_t floor(double number);
int64_t ceil(double number);
int64_t round(double number);  // halves go up: -2.5 gives -2
int64_t sum(int64_t a, int64_t b);
int64_t difference(int64_t a, int64_t b);
int64_t product(int64_t a, int64_t b);
int64_t howMany(int64_t whole, int64_t each);  // how many of size `each` hold the whole; 0 if that is 0
double share(double value, double part);       // `part` is in 1/10000: share(50, 1000) is 5

int64_t random(int64_t first, int64_t last);  // from first to last, both included

}  // namespace math

// Lists

// For rows with steps, such as (from level, price): the result of the highest step that the value reaches. A
// value below all steps gets the result of the last one, as a value above them does.
template <class Rows, class Step, class Result, class T>
auto resultOfStep(const Rows& rows, Step step, Result result, const T& value) {
  const typename Rows::value_type *reached = nullptr, *last = nullptr;
  for (const auto& row : rows) {
    const auto& from = std::invoke(step, row);
    if (!last || std::invoke(step, *last) <= from) last = &row;
    if (from <= value && (!reached || std::invoke(step, *reached) <= from)) reached = &row;
  }
  if (!reached) reached = last;
  using Found = std::decay_t<decltype(std::invoke(result, *last))>;
  return reached ? std::invoke(result, *reached) : Found();
}

}  // namespace layer
