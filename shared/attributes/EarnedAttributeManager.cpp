/*
 * Keeps a record for each item of the attributes it has gained, keyed by `m_uid`, and turns them
 * into display texts. The server's messages fill the one map. The text functions join a table row,
 * found by `id`, with such a record, found by `uid`, and still give a text when there is no
 * record.
 */
#include "shared/attributes/EarnedAttributeManager.h"

#include "core/message.h"
#include "core/textAndNumbers.h"
#include "host/Texts.h"
#include "shared/cells/Prefabs/Attributes.h"

namespace layer {
namespace EarnedAttributeManager {
namespace {

AccountState<std::map<int64_t, msg::GrowAttr>> items;

void GS2U_GrowthAttrUpdate(const msg::GS2U_GrowthAttrUpdate& news) {
  for (const msg::GrowAttr& item : news.m_g_attr_list) (*items)[item.m_uid] = item;
}
void GS2U_GrowthAttrSync(const msg::GS2U_GrowthAttrSync& news) {
  // A sync replaces the whole map: without the clearing, records that it no longer lists would
  // stay.
  items->clear();
  GS2U_GrowthAttrUpdate({news.m_g_attr_list});
}
const Handlers handlers{GS2U_GrowthAttrSync, GS2U_GrowthAttrUpdate};

std::string numberOf(const msg::GrowAttr::Attr_list& grown) {
  const double number = Prefabs::attributeNumber(grown.m_key, grown.m_value);
  // A whole value is written as an integer, so 5.0 goes out as 5, while 5.5 stays a double.
  const int64_t whole = math::floor(number);
  return number == double(whole) ? str(whole) : str(number);
}

}  // namespace

LookupResult<msg::GrowAttr> attributesOf(int64_t uid) {
  auto found = items->find(uid);
  return found == items->end() ? nullptr : &found->second;
}
std::string nameOf(int64_t id, int64_t uid) {
  const auto item = attributesOf(uid);
  const auto& row = GrowAttrData.Get(id).orEmpty();
  if (!item) return row.Name;
  std::string values;
  // The row's `GrowEff` sets the order of the values, and attributes that it doesn't name are left
  // out.
  for (const auto& effect : row.GrowEff)
    for (const auto& grown : item->m_attr_list)
      if (!effect.empty() && grown.m_key == effect[0])
        values += str(values.empty() ? "" : ", ", numberOf(grown));
  return ScriptCallHost::GetStringWithParams(row.ActiveName, values);
}
std::string conditionOf(int64_t id, int64_t uid) {
  const auto& row = GrowAttrData.Get(id).orEmpty();
  int64_t progress = 0;
  // Progress stays 0 without a record or a matching condition.
  if (auto item = attributesOf(uid))
    for (const auto& condition : item->m_cond_list)
      if (condition.m_key == row.GrowCondiType) progress = condition.m_value;
  return ScriptCallHost::GetStringWithParams(row.Desc, progress);
}

}  // namespace EarnedAttributeManager

namespace GrowAttrManager = EarnedAttributeManager;  // its name outside the layer
MODULE("manager/GrowAttrManager", GrowAttrManager)

}  // namespace layer
