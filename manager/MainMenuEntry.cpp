/*
 * Builds the buttons of the main menu from their descriptions and tells when they may have
 * changed. Entries chain themselves together as they are constructed, and OnLoad walks that chain
 * to subscribe each one to its events, so an entry constructed after OnLoad hears none of them.
 * Nothing is cached: buttons() checks locks, activity and red dots anew at each call.
 */
#include "manager/MainMenuEntry.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/handler.h"
#include "host/Texts.h"
#include "manager/BenefitManager.h"
#include "manager/GuideManager.h"
#include "manager/UIJumpManager.h"
#include "schema/GuideManager.h"

MainMenuEntry::MainMenuEntry(Told told) : told(std::move(told)), next(std::exchange(newest, this)) {}

List<MainMenuEntry::Button> MainMenuEntry::buttons() const {
  const bool locks = told.functionId && !GuideManager::Hide();  // who goes without guides sees every button
  if (locks && (GuideManager::IsLock(told.functionId) || !GuideManager::DayIsOpen(told.functionId)))
    return {};
  if (told.switchId && !BenefitManager::ActivityIsOpen(told.switchId)) return {};
  if (told.shows && !told.shows()) return {};
  // Reached only after the gates above, so an entry that makes its own list of buttons is hidden
  // by the same locks.
  if (told.buttons) return told.buttons();

  Button button{.text = std::string(told.name), .red = told.red && told.red(), .press = told.press};
  if (auto function = OpenactionData.Get(told.functionId)) {
    button.text = function->Name;
    button.icon = function->photo;
  }
  // The last text set wins: the entry's name, then the function's name, then the string of
  // textKey.
  if (!told.textKey.empty()) button.text = ScriptCallHost::String(told.textKey);
  if (!button.press) button.press = [id = told.functionId] { UIJumpManager::JumpUI(id); };
  return {std::move(button)};
}

void MainMenuEntry::refresh() const { iochandler::onmsg(changed, told.name); }
void MainMenuEntry::refreshAll() { iochandler::onmsg(changed); }

namespace MainMenuEntries {

ModuleState<std::vector<Subscription>> changes;
void OnLoad() {
  for (auto entry = MainMenuEntry::newest; entry; entry = entry->next)
    for (auto event : entry->told.changesOn)
      changes->push_back(iochandler::subscribe(event, [entry] { entry->refresh(); }));
}

}  // namespace MainMenuEntries

MODULE("manager/MainMenuEntry", MainMenuEntries, OnLoad)
