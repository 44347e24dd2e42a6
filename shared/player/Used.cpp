/*
 * Offers per-player tags, names and values as text, and a stopwatch to callers that know them by
 * string through MODULE. Tags live in PlayerPrefs, day marks and told values in
 * VariantDataSetInfo. MarkTime1() and MarkTime2() have to run before PrintTime(), which reads what
 * both left in one shared pair.
 */
#include "shared/player/Used.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/helper.h"
#include "core/print.h"
#include "host/Clock.h"
#include "host/PlayerPrefs.h"
#include "host/Skills.h"
#include "shared/cells/GetIconSprite/GetIconSprite.h"
#include "shared/player/Me.h"
#include "shared/player/VariantDataSetInfo.h"

namespace layer {
namespace Used {
namespace {
// The id makes the tag belong to one player: "Bonus" for player 7 is stored as "Bonus7".
std::string key(std::string_view tag) { return str(tag, PlayerInfo::me().id); }
ModuleState<std::pair<double, double>> times;
}  // namespace

void MarkTotay(std::string_view tag) { VariantDataSetInfo::SetDayVariableAsOld(tag); }
bool CheckMark(std::string_view tag) { return !VariantDataSetInfo::IsOneNewDay(tag); }

void AddTag(std::string_view tag) {
  // A tag that is set already is not written again, which spares the Save() in SetTagValue().
  if (!GetTag(tag)) SetTagValue(tag, 1);
}
// A tag that was never set reads as the fallback 0 and so counts as absent, as does a value other
// than 1.
bool GetTag(std::string_view tag) { return TagValue(tag) == 1; }
int64_t TagValue(std::string_view tag, int64_t fallback) { return PlayerPrefs::GetInt(key(tag), fallback); }
void SetTagValue(std::string_view tag, int64_t value) {
  PlayerPrefs::SetInt(key(tag), value);
  PlayerPrefs::Save();
}

std::string PName(int64_t attributeId) { return GetIconSprite::GetPropNameStr(attributeId); }
std::string PValue(int64_t attributeId, int64_t value) {
  return ScriptCallHost::GetAttrStr(attributeId, value);
}
std::string PKV(int64_t attributeId, int64_t value) {
  return str(PName(attributeId), " +", PValue(attributeId, value));
}
std::string IName(int64_t itemId, std::optional<int64_t> quality) {
  return GetIconSprite::GetItemName(itemId, quality);
}
// Whole-number division drops the rest: 1250 gives "12%", and 99 gives "0%".
std::string Percent(int64_t tenThousandths) { return str(tenThousandths / 100, "%"); }

int64_t Variant(int64_t kind, int64_t index) { return VariantDataSetInfo::raw(kind, index).value_or(0); }

void MarkTime1() { times->first = Clock::Now(); }
void MarkTime2() { times->second = Clock::Now(); }
void PrintTime(std::string_view what) {
  // The difference is multiplied by 1000 before rounding, so marks at 2.5 and 2.75 print 250.
  print_e(str(what, " UseTime ", math::round((times->second - times->first) * 1000)));
}

}  // namespace Used

MODULE(
    "manager/Used", Used, MarkTotay, CheckMark, AddTag, GetTag, TagValue, SetTagValue, PName, PValue, PKV,
    IName, Percent, Variant, MarkTime1, MarkTime2, PrintTime)

}  // namespace layer
