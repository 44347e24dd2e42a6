#pragma once
#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <iterator>
#include <memory>
#include <stdexcept>
#include <utility>

namespace layer {

[[noreturn]] void throwPastTheEnd(int64_t index, int64_t size);

// Like std::vector, but an index past the end throws, and short lists (up to 48 bytes of items) allocate no
// memory. The layer's records and tables are made of them.
template <class T>
class List {
  static constexpr size_t inPlace = 48 / sizeof(T);

 public:
  using value_type = T;
  using iterator = T*;
  using const_iterator = const T*;

  List() = default;
  List(std::initializer_list<T> items) : List(items.begin(), items.end()) {}
  template <std::input_iterator It>
  List(It first, It last) {
    for (; first != last; ++first) push_back(*first);
  }
  explicit List(int64_t count) { resize(count); }
  List(const List& other) : List() {
    reserve(other.size_);
    std::uninitialized_copy(other.begin(), other.end(), items_);
    size_ = other.size_;
  }
  List(List&& other) noexcept { take(other); }
  List& operator=(const List& other) {
    if (this != &other) *this = List(other);
    return *this;
  }
  List& operator=(List&& other) noexcept {
    if (this != &other) {
      release();
      take(other);
    }
    return *this;
  }
  ~List() { release(); }

  int64_t size() const { return size_; }
  bool empty() const { return size_ == 0; }

  T* begin() { return items_; }
  T* end() { return items_ + size_; }
  const T* begin() const { return items_; }
  const T* end() const { return items_ + size_; }
  const T* data() const { return items_; }
  T* data() { return items_; }

  T& operator[](int64_t index) { return items_[checked(index)]; }
  const T& operator[](int64_t index) const { return items_[checked(index)]; }
  T& front() { return (*this)[0]; }
  const T& front() const { return (*this)[0]; }
  T& back() { return (*this)[size_ - int64_t{1}]; }
  const T& back() const { return (*this)[size_ - int64_t{1}]; }

  void push_back(const T& item) { emplace_back(item); }
  void push_back(T&& item) { emplace_back(std::move(item)); }
  template <class... A>
  T& emplace_back(A&&... arguments) {
    if (size_ == room_) {
      T item(std::forward<A>(arguments)...);  // the arguments may be items of this list, which moves them
      grow(size_ + 1);
      std::construct_at(items_ + size_, std::move(item));
    } else {
      std::construct_at(items_ + size_, std::forward<A>(arguments)...);
    }
    return items_[size_++];
  }
  void pop_back() {
    back();
    std::destroy_at(items_ + --size_);
  }
  T* insert(const T* at, T item) {
    int64_t index = at - items_;
    emplace_back(std::move(item));
    for (int64_t i = size_ - 1; i > index; --i) std::swap(items_[i], items_[i - 1]);
    return items_ + index;
  }
  T* erase(const T* at) { return erase(at, at + 1); }
  T* erase(const T* first, const T* last) {
    T* to = items_ + (first - items_);
    T* from = items_ + (last - items_);
    T* rest = to;
    while (from != end()) *rest++ = std::move(*from++);
    destroy(rest, end());
    size_ = static_cast<uint32_t>(rest - items_);
    return to;
  }
  void clear() {
    destroy(begin(), end());
    size_ = 0;
  }
  void resize(int64_t count) {
    reserve(count);
    for (; size_ < count; ++size_) std::construct_at(end());
    destroy(items_ + count, end());
    size_ = static_cast<uint32_t>(count);
  }
  void reserve(int64_t count) {
    if (count < 0 || count > UINT32_MAX) throwPastTheEnd(count, size_);
    if (count > room_) grow(count);
  }

  friend bool operator==(const List& a, const List& b) {
    if (a.size_ != b.size_) return false;
    for (uint32_t i = 0; i < a.size_; ++i)
      if (!(a.items_[i] == b.items_[i])) return false;
    return true;
  }

 private:
  T* place() { return reinterpret_cast<T*>(place_); }
  int64_t checked(int64_t index) const {
    if (static_cast<uint64_t>(index) >= size_) throwPastTheEnd(index, size_);
    return index;
  }
  void grow(int64_t wanted) {
    int64_t room = std::max<int64_t>(wanted, int64_t{room_} * 2);
    T* items = std::allocator<T>().allocate(static_cast<size_t>(room));
    moveTo(items);
    uint32_t size = size_;
    release();
    items_ = items;
    size_ = size;
    room_ = static_cast<uint32_t>(room);
  }
  void moveTo(T* room) {
    for (T& item : *this) std::construct_at(room++, std::move(item));
  }
  static void destroy(T* item, T* last) {
    for (; item < last; ++item) std::destroy_at(item);
  }
  void release() {
    destroy(begin(), end());
    if (items_ != place()) std::allocator<T>().deallocate(items_, room_);
    items_ = place();
    size_ = 0;
    room_ = inPlace;
  }
  void take(List& other) {  // takes over the other's items; this list has to be empty
    if (other.items_ == other.place()) {
      if constexpr (inPlace > 0) {
        other.moveTo(items_);
        size_ = other.size_;
        other.clear();
      }
    } else {
      items_ = std::exchange(other.items_, other.place());
      size_ = std::exchange(other.size_, 0);
      room_ = std::exchange(other.room_, inPlace);
    }
  }

  T* items_ = place();
  uint32_t size_ = 0;
  uint32_t room_ = inPlace;
  alignas(T) std::byte place_[inPlace ? inPlace * sizeof(T) : 1];
};

template <class T, class Is>
void erase_if(List<T>& list, Is is) {
  list.erase(std::remove_if(list.begin(), list.end(), is), list.end());
}

template <class Range, class T>
bool contains(const Range& range, const T& value) {
  return std::find(std::begin(range), std::end(range), value) != std::end(range);
}

}  // namespace layer
