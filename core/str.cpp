/*
 * Turns each piece into text and joins them; a number is written into its piece's own buffer, to
 * which the piece's text then points.
 */
#include "core/str.h"

namespace layer {

void Piece::write(int64_t whole) { text_ = {digits_, std::to_chars(digits_, std::end(digits_), whole).ptr}; }

void Piece::write(double fraction) {
  char* end = std::to_chars(digits_, std::end(digits_), fraction, std::chars_format::general, 14).ptr;
  // Only digits and a minus so far, so it would read as a whole number; inf and nan have letters
  // and stay.
  if (std::all_of(digits_, end, [](char c) { return c == '-' || (c >= '0' && c <= '9'); })) {
    *end++ = '.';
    *end++ = '0';
  }
  text_ = {digits_, end};
}

std::string joined(std::initializer_list<Piece> pieces) {
  size_t size = 0;
  for (const Piece& piece : pieces) size += piece.text().size();
  std::string text;
  text.reserve(size);
  for (const Piece& piece : pieces) text += piece.text();
  return text;
}

std::string_view trimmed(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n";
  // If all is blank, min() empties the text, and npos + 1 below gives 0.
  text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
  return text.substr(0, text.find_last_not_of(blanks) + 1);
}

}  // namespace layer
