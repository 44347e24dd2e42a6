/*
 * Keeps small per-player tags on the device, turns attributes, items and shares into text, and
 * times pieces of work. Tags go through key() into PlayerPrefs, while day marks and told values
 * come from ServerValueManager. The timing needs markStart(), markEnd() and printTime() in that
 * order. MODULE offers the functions to callers by string, several under names that differ from
 * those in C++.
 */
#include "shared/player/Shortcuts.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "host/Clock.h"
#include "host/PlayerPrefs.h"
#include "host/Skills.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"

namespace layer {
namespace Shortcuts {
namespace {
// The player's id ends the key, so that characters on one device keep their tags apart: "Seen" for
// player 42 becomes "Seen42".
std::string key(std::string_view tag) { return str(tag, PlayerInfo::me().id); }
// One pair serves all callers, so a measurement begun before another is printed overwrites its
// start.
ModuleState<std::pair<double, double>> times;
}  // namespace

void markForToday(std::string_view tag) { ServerValueManager::markToday(tag); }
bool isMarkedToday(std::string_view tag) { return !ServerValueManager::isNewDayFor(tag); }

void addTag(std::string_view tag) {
  if (!hasTag(tag)) setTagValue(tag, 1);
}
// Exactly 1 counts: after setTagValue(tag, 2) this is false, and addTag() would then write 1 over
// the 2.
bool hasTag(std::string_view tag) { return tagValue(tag) == 1; }
int64_t tagValue(std::string_view tag, int64_t fallback) { return PlayerPrefs::GetInt(key(tag), fallback); }
void setTagValue(std::string_view tag, int64_t value) {
  PlayerPrefs::SetInt(key(tag), value);
  PlayerPrefs::Save();
}

std::string attributeName(int64_t attributeId) { return ItemDisplay::attributeName(attributeId); }
std::string attributeValue(int64_t attributeId, int64_t value) {
  return ScriptCallHost::GetAttrStr(attributeId, value);
}
std::string attributeText(int64_t attributeId, int64_t value) {
  return str(attributeName(attributeId), " +", attributeValue(attributeId, value));
}
std::string colouredItemName(int64_t itemId, std::optional<int64_t> quality) {
  return ItemDisplay::itemName(itemId, quality);
}
std::string percentText(int64_t tenThousandths) { return str(tenThousandths / 100, "%"); }

// A value that was not told and a told 0 look alike to the caller.
int64_t variant(int64_t kind, int64_t index) { return ServerValueManager::rawValue(kind, index).value_or(0); }

void markStart() { times->first = Clock::Now(); }
void markEnd() { times->second = Clock::Now(); }
void printTime(std::string_view work) {
  printError(str(work, " UseTime ", math::round((times->second - times->first) * 1000)));
}

}  // namespace Shortcuts

namespace Used = Shortcuts;  // its name outside the layer
MODULE(
    "manager/Used", Used, knownAs("MarkTotay", markForToday), knownAs("CheckMark", isMarkedToday), addTag,
    knownAs("GetTag", hasTag), tagValue, setTagValue, knownAs("PName", attributeName),
    knownAs("PValue", attributeValue), knownAs("PKV", attributeText), knownAs("IName", colouredItemName),
    knownAs("Percent", percentText), variant, knownAs("MarkTime1", markStart), knownAs("MarkTime2", markEnd),
    printTime)

}  // namespace layer
