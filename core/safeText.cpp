#include "core/safeText.h"

#include <cctype>
#include <utility>

#include "core/Schema.h"

namespace layer {
namespace {

constexpr std::string_view colourEnd = "</color>";

// The length of the colour tag with which the text begins; 0: none.
size_t colourTagSize(std::string_view text) {
  constexpr std::string_view open = "<color=";
  if (text.starts_with(colourEnd)) return colourEnd.size();
  if (!text.starts_with(open)) return 0;
  size_t end = open.size();
  while (end < text.size() && (text[end] == '#' || std::isalnum(static_cast<unsigned char>(text[end]))))
    ++end;
  return end < text.size() && text[end] == '>' ? end + 1 : 0;
}

// The length of the control character with which the text begins, 0: none. They are those below 32, 127, and
// those from 128 to 159, which take two bytes.
size_t controlCharacterSize(std::string_view text) {
  auto byte = [&](size_t at) { return at < text.size() ? static_cast<unsigned char>(text[at]) : 0; };
  if (byte(0) < ' ' || byte(0) == 127) return 1;
  return byte(0) == 0xC2 && byte(1) >= 0x80 && byte(1) < 0xA0 ? 2 : 0;
}

}  // namespace

std::string safeText(std::string_view text) {
  constexpr auto isPlain = [](unsigned char c) { return c >= ' ' && c != '<' && c != 127 && c != 0xC2; };
  std::string made;
  int64_t open = 0;
  for (;;) {
    const auto plain = static_cast<size_t>(std::ranges::find_if_not(text, isPlain) - text.begin());
    made += text.substr(0, plain);
    text.remove_prefix(plain);
    if (text.empty()) break;
    size_t dropped = controlCharacterSize(text), kept = dropped ? 0 : 1;
    if (text[0] == '<' && !(kept = colourTagSize(text))) {
      dropped = 1;
      made += "＜";  // looks the same and opens no tag
    } else if (text[0] == '<') {
      const bool closes = text[1] == '/';
      if (closes && !open)
        dropped = std::exchange(kept, 0);  // it would end the colour that the text stands in
      else open += closes ? -1 : 1;
    }
    made += text.substr(0, kept);
    text.remove_prefix(dropped + kept);
  }
  for (; open > 0; --open) made += colourEnd;  // or it would colour what follows
  return made;
}

namespace {

bool isName(std::string_view field) {
  return field.find("Name") != field.npos || field.find("_name") != field.npos;
}

// `name` is that of the field; for the items of a list it is the list's.
bool holdsNames(const Field& field, std::string_view name) {
  switch (field.kind) {
    case FieldKind::text: return isName(name);
    case FieldKind::record:
      return std::ranges::any_of(
          field.record->fields, [](const Field& inner) { return holdsNames(inner, inner.name); });
    case FieldKind::list: return holdsNames(*field.item, name);
    default: return false;
  }
}

// Makes the field safe in `count` records, which lie `stride` bytes apart.
void makeSafe(const Field& field, std::string_view name, char* value, int64_t count, uint32_t stride) {
  if (!holdsNames(field, name)) return;
  if (field.kind == FieldKind::record) {
    for (const Field& inner : field.record->fields)
      makeSafe(inner, inner.name, value + inner.offset, count, stride);
    return;
  }
  for (; count > 0; --count, value += stride) {
    if (field.kind == FieldKind::text) {
      auto& text = *reinterpret_cast<std::string*>(value);
      text = safeText(text);
    } else {
      const int64_t size = field.list->size(value);
      auto items = static_cast<char*>(field.list->resize(value, size));
      makeSafe(*field.item, name, items, size, field.list->stride);
    }
  }
}

}  // namespace

void makeNamesSafe(const Shape& shape, void* record) {
  for (const Field& field : shape.fields)
    makeSafe(field, field.name, static_cast<char*>(record) + field.offset, 1, 0);
}

}  // namespace layer
