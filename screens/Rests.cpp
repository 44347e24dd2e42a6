#include "screens/Rests.h"

#include <unordered_map>

#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "screens/reading.h"

namespace {

struct Meaning {
  std::string what;
  std::optional<double> since = {};  // it has changed
};
ModuleState<std::unordered_map<uint64_t, Meaning>> buttons;  // by their nodes

void forgetGone() {
  constexpr size_t most = 500;
  if (buttons->size() >= most) std::erase_if(*buttons, [](const auto& one) { return !Node(one.first); });
}

}  // namespace

void means(Node button, std::string what) {
  if (!button) return;
  forgetGone();
  const auto [known, isNew] = buttons->try_emplace(button.key(), Meaning{what});
  if (isNew || known->second.what == what) return;
  known->second = {std::move(what), reading::now()};
}
bool rests(Node button) {
  const auto meaning = buttons->find(button.key());
  return meaning != buttons->end() && meaning->second.since && !reading::hasBeenSince(*meaning->second.since);
}
void onPressOnceRead(Node button, std::string what, Callback<> press) {
  means(button, std::move(what));
  button.onPress([button, press] {
    if (!rests(button)) press();
  });
}
