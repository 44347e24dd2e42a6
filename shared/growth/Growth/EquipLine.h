#pragma once
#include "schema/EquipLine.h"
#include "schema/GainsManager.h"
#include "shared/attributes/PropertyList.h"

namespace layer {

// A line of equipment, such as ornaments. Its pieces list ids of attributes, and a table of the line has
// their values for each id and each order of a piece.
//
//   const EquipLine line{OrnamentEquipData, OrnamentAttriData};
class EquipLine {
 public:
  template <class Base, class Attribute>  // rows that derive from those of all lines
  EquipLine(Table<Base, int64_t>& bases, Table<Attribute, std::string>& attributes)
      : bases_(&bases, &find<Base, int64_t, EquipLineBaseRow>),
        attributes_(&attributes, &find<Attribute, std::string_view, EquipAttriRow>) {}

  void fillIn(msg::LinePiece& piece) const;  // fills in what its item tells, and its score

  const List<int64_t>& base(int64_t itemId) const;  // the attributes that each piece of this item has
  int64_t score(const List<int64_t>& ids, int64_t order) const;
  void add(PropertyList& sum, const List<int64_t>& ids, int64_t order, double times = 1) const;
  List<msg::EquipProp> props(const List<int64_t>& ids, int64_t order) const;  // as tips show them

 private:
  template <class Row, class Key, class Shared>
  static const Shared* find(void* table, Key id) {
    using TableKey = std::conditional_t<std::is_same_v<Key, int64_t>, int64_t, std::string>;
    auto row = static_cast<Table<Row, TableKey>*>(table)->Get(id);
    return row ? &*row : nullptr;
  }

  Delegate<const EquipLineBaseRow*(int64_t)> bases_;
  Delegate<const EquipAttriRow*(std::string_view)> attributes_;
};

}  // namespace layer
