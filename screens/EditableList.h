#pragma once
#include "core/List.h"
#include "core/print.h"
#include "screens/Children.h"

namespace layer {

// A container with a copy of a template for each item, for screens that add, find, move or change single
// items later on. A screen that always fills the whole container takes the trait copies() instead.
template <class Data>
class EditableList {
 public:
  struct Item {
    Data data;
    Node ui;
  };
  using Fill = Function<bool(const Data&, Node copy, int64_t index)>;  // false: the item doesn't show

  EditableList(Fill fill) : fill_(std::move(fill)) {}

  void bindTo(Node parent, Node child) {
    parent_ = parent;
    child_ = child;
    if (!parent) printError("父节点为空");
    if (child) child.setActive(false);
  }

  void showAll(const List<Data>& all) {
    clear();
    if (all.empty() || !isBound()) return;
    for (const Data& data : all) add(data);
  }
  void clear() {
    if (parent_) trimChildren(parent_, 0);
    items_.clear();
  }
  void add(Data data) {
    if (!isBound()) return;
    Node copy = child_.clone(parent_);
    if (guarded([&] { return fill_(data, copy, count()); })) items_.push_back({std::move(data), copy});
    else copy.destroy();
  }

  template <class Matches>
  const Item* find(Matches matches) const {  // the first one that matches; nullptr: none does
    auto found = std::ranges::find_if(items_, matches, &Item::data);
    return found == items_.end() ? nullptr : &*found;
  }
  template <class Matches>
  void discard(Matches matches) {  // the first one that matches
    auto found = std::ranges::find_if(items_, matches, &Item::data);
    if (found == items_.end()) return;
    found->ui.destroy();
    items_.erase(found);
  }
  template <class Before>
  void sort(Before before) {
    std::ranges::sort(items_, before, &Item::data);
    for (const Item& item : items_) item.ui.setSiblingIndex(std::numeric_limits<int64_t>::max());
  }
  void change(int64_t index, Data data) {
    if (index < 0 || index >= count()) return printError("超出列表范围");
    items_[index].data = std::move(data);
    fill_(items_[index].data, items_[index].ui, index);
  }

  int64_t count() const { return items_.size(); }
  const Item& operator[](int64_t index) const { return items_[index]; }

 private:
  bool isBound() const {
    if (!parent_) return printError("父节点为空"), false;
    if (!child_) return printError("子节点为空"), false;
    return true;
  }

  Fill fill_;
  Node parent_, child_;
  List<Item> items_;
};

}  // namespace layer
