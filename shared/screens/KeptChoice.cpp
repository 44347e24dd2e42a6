#include "shared/screens/KeptChoice.h"

#include "core/textAndNumbers.h"

namespace layer {

KeptChoice::KeptChoice(
    Page& page, std::string_view list, Function<Ids()> chosen, Function<void(const Ids&)> choose,
    Function<Ids()> settings)
    : page_(page),
      list_(list),
      chosen_(std::move(chosen)),
      choose_(std::move(choose)),
      settings_(std::move(settings)) {}

std::string KeptChoice::name() const {
  std::string all(list_);
  if (settings_)
    for (int64_t setting : settings_()) all += str('/', setting);
  return all;
}

// The chosen ids stand in the name. The number is always the same, as the entries may have moved by then.
AnyChoice::ChosenEntry KeptChoice::chosenNow() const {
  std::string text = str(name(), ' ');
  for (int64_t id : chosen_()) text += str(id, ' ');
  return {1, text};
}
void KeptChoice::chooseAgain(const ChosenEntry& left) {
  const auto words = split(left.name, " ");
  if (words.empty() || words[0] != name()) return;
  Ids ids;
  for (int64_t i = 1; i + 1 < words.size(); ++i) ids.push_back(toWhole(words[i]));
  if (ids == chosen_()) return;
  choose_(ids);
  page_.redraw();
}

}  // namespace layer
