#pragma once
#include <cstdint>
#include <span>
#include <string_view>

#include "core/List.h"

namespace layer {

// Describes how records and table rows lie in memory, for code that works on any of them: the codec, the
// table reader, logs and play files. The generator writes these descriptions from the schema files.

// clang-format off
enum class FieldKind : uint8_t { i8, u8, i16, u16, i32, u32, i64, u64, f32, real, flag, text, secret, list, record };
// clang-format on

struct Shape;

// Works on a List<T> without knowing T.
struct ListType {
  int64_t (*size)(const void* list);
  const void* (*items)(const void* list);
  void* (*resize)(void* list, int64_t count);  // returns the first item
  uint32_t stride;
};

struct Field {
  std::string_view name;
  FieldKind kind;
  uint32_t offset = 0;
  const Field* item = nullptr;     // of a list: its items, without a name
  const ListType* list = nullptr;  // of a list: how to read and resize it
  const Shape* record = nullptr;   // of an inner record: its fields
  bool isAmount = false;           // of a request: it tells how much is bought or used, not what or for whom
};
constexpr Field amount(Field field) {
  field.isAmount = true;
  return field;
}

struct Shape {
  std::string_view name;
  std::span<const Field> fields;
  uint32_t least = 0;  // the fewest bytes that a record of this shape travels in
  bool open = false;   // its schema ends in "...": more may follow than it names
  const Field* find(std::string_view field) const {
    for (const Field& candidate : fields)
      if (candidate.name == field) return &candidate;
    return nullptr;
  }
};

// The items of a list of numbers or texts.
template <FieldKind kind>
inline constexpr Field itemOf{"", kind};

template <class T>
inline constexpr ListType listOf{
    [](const void* list) { return static_cast<const List<T>*>(list)->size(); },
    [](const void* list) -> const void* { return static_cast<const List<T>*>(list)->data(); },
    [](void* list, int64_t count) -> void* {
      static_cast<List<T>*>(list)->resize(count);
      return static_cast<List<T>*>(list)->data();
    },
    sizeof(T)};

}  // namespace layer
