/*
 * Passes fighters' attributes from the server to the host's scene and stores the totals of six
 * kinds of things for others to read. The two battle messages share `tellScene` and leave nothing
 * in the state. The total messages share `keepTotal`, and `totals` shows the result.
 */
#include "shared/attributes/SystemAttributeManager.h"

#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "host/GameSceneManager.h"
#include "schema/SystemAttributeManager.h"

namespace layer {
namespace SystemAttributeManager {
namespace {

AccountState<Totals> state;

template <class Report>
void tellScene(const Report& report) {
  GameSceneManager::BattleProps props;
  for (const auto& prop : report.m_battleProp) props[prop.m_index] = prop.m_value;
  GameSceneManager::RequestBattleProp(props, report.m_id);
}

void GS2U_BattlePropList(const msg::GS2U_BattlePropList& report) {
  tellScene(report);
  // Follows the handover, so that listeners find the scene informed. The answer to a request emits
  // no such event.
  eventHub::emit("ioc_pp");
}
void GS2U_RequestBattleProp(const msg::GS2U_RequestBattleProp& report) { tellScene(report); }

// The member to fill is a template argument, so each message gets a handler of its own. A report
// replaces the whole list.
template <class Report, List<int64_t> Totals::* total>
void keepTotal(const Report& report) {
  (*state).*total = report.m_inspireTuple;
}

const Handlers handlers{
    GS2U_BattlePropList,
    GS2U_RequestBattleProp,
    keepTotal<msg::GS2U_EquipTotalProperty, &Totals::equipmentSum>,
    keepTotal<msg::GS2U_ArtiTotalProperty, &Totals::artifactSum>,
    keepTotal<msg::GS2U_LoveTokenTotalProperty, &Totals::keepsakeSum>,
    keepTotal<msg::GS2U_SutraTotalProperty, &Totals::talismanSum>,
    keepTotal<msg::GS2U_WingTotalProperty, &Totals::wingSum>,
    keepTotal<msg::GS2U_SpiritTotalProperty, &Totals::spiritSum>,
};

}  // namespace

// This refers to the live state, so a later report changes what a holder of the reference sees.
const Totals& totals() { return *state; }
void init() { handlers.reg(); }

}  // namespace SystemAttributeManager

namespace BattlePropertiesManager = SystemAttributeManager;  // its name outside the layer
MODULE("manager/BattlePropertiesManager", BattlePropertiesManager, init)

}  // namespace layer
