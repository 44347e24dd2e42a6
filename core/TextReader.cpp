/*
 * Turns a mismatch into an exception; take() has skipped blanks by then, so the quoted rest starts
 * behind them.
 */
#include "core/TextReader.h"

#include "core/str.h"

namespace layer {

void TextReader::expect(std::string_view mark) {
  if (!take(mark)) fail(str("expected ", mark));
}

void TextReader::fail(std::string_view why) const {
  throw std::invalid_argument(str(why, rest_.empty() ? " at the end" : " before: ", rest_.substr(0, 30)));
}

}  // namespace layer
