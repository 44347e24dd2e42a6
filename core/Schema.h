#pragma once
#include <cstdint>
#include <span>
#include <string_view>

#include "core/List.h"

namespace layer {

// How the records that the schema files describe are laid out, for everything that works on any record:
// the codec, the table reader, dumps and play files. The generator writes these tables.

// clang-format off
enum class FieldKind : uint8_t { i8, u8, i16, u16, i32, u32, i64, u64, f32, real, flag, text, secret, list, record };
// clang-format on

struct Shape;

// Works on a List<T> without knowing T.
struct ListType {
  int64_t (*size)(const void* list);
  const void* (*items)(const void* list);
  void* (*resize)(void* list, int64_t count);  // gives the first item
  uint32_t stride;
};

struct Field {
  std::string_view name;
  FieldKind kind;
  uint32_t offset = 0;
  const Field* item = nullptr;     // what a list holds
  const ListType* list = nullptr;  // of a list
  const Shape* record = nullptr;   // of a record
};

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

// What a list of numbers or texts holds.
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
