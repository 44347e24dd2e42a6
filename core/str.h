#pragma once
#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

namespace layer {

// One part of a joined text. Whole numbers are written plainly. Fractions have up to 14 significant digits,
// and always differ from whole numbers: 12.0, 0.25, 1e+20.
class Piece {
 public:
  Piece(std::string_view text) : text_(text) {}
  Piece(const std::string& text) : text_(text) {}
  Piece(const char* text) : text_(text ? text : "null") {}
  Piece(char letter) : text_(digits_, 1) { digits_[0] = letter; }
  Piece(bool truth) : text_(truth ? "true" : "false") {}
  template <class T>
  requires std::integral<T> || std::is_enum_v<T>
  Piece(T whole) {
    write(static_cast<int64_t>(whole));
  }
  Piece(double fraction) { write(fraction); }
  Piece(const Piece&) = delete;

  std::string_view text() const { return text_; }

 private:
  void write(int64_t whole);
  void write(double fraction);

  std::string_view text_;
  char digits_[24];
};

std::string joined(std::initializer_list<Piece> pieces);

std::string_view trimmed(std::string_view text);  // without the blanks and line ends around it

// Joins texts and numbers: str("Lv.", level, " (", percent, "%)")
template <class... A>
std::string str(const A&... pieces) {
  return joined({Piece(pieces)...});
}

}  // namespace layer
