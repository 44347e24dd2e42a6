/*
 * Reads a fraction with std::from_chars where the library has it, and otherwise finds the number's
 * end by hand and lets strtod_l convert that part.
 */
#include "core/readNumber.h"

#include <locale.h>
#include <stdlib.h>
#if __has_include(<xlocale.h>)
#include <xlocale.h>
#endif

namespace layer {

#ifdef __cpp_lib_to_chars

std::from_chars_result readNumber(const char* begin, const char* end, double& number) {
  return std::from_chars(begin, end, number);
}

#else

std::from_chars_result readNumber(const char* begin, const char* end, double& number) {
  const char* at = begin;
  auto digits = [&] {
    const char* first = at;
    while (at != end && *at >= '0' && *at <= '9') ++at;
    return at - first;
  };
  auto take = [&](std::string_view any) { return at != end && any.find(*at) != any.npos && ++at; };
  take("-");
  auto count = digits();
  if (take(".")) count += digits();
  // At least one digit is needed, before or after the point: "-" and "." are refused.
  if (!count) return {begin, std::errc::invalid_argument};
  const char* plain = at;
  // An exponent counts only if it has digits: of "2e+x" just the 2 is read.
  if (take("eE") && (take("+-"), !digits())) at = plain;

  // The engine may have set a locale with decimal commas.
  static const locale_t c = newlocale(LC_ALL_MASK, "C", nullptr);
  const double read = strtod_l(std::string(begin, at).c_str(), nullptr, c);
  // For 1e999 the caller's number stays as it was.
  if (std::isinf(read)) return {at, std::errc::result_out_of_range};
  number = read;
  return {at, std::errc()};
}

#endif

}  // namespace layer
