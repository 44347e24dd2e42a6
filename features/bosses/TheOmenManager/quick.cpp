/*
 * Takes the replies about bought dungeon fights, mopping up and quick awards, and answers which
 * nest map to open. The reply handlers have empty bodies, so these messages change no state here.
 */
#include "core/message.h"
#include "core/notBuilt.h"
#include "features/bosses/TheOmenManager/mine.h"
#include "schema/CopyMapManager.h"
#include "schema/FBManager.h"
#include "schema/VariantDataSetInfo.h"

// Personal bosses, and rewards without a fight.
namespace TheOmenManager {
namespace {

// The type of the parameter tells which message a handler takes, so it matters even though the
// value isn't read.
void GS2U_buyDungeonFightCountResult(const msg::GS2U_buyDungeonFightCountResult&) {}
void GS2U_BuyDungeonCountResult(const msg::GS2U_BuyDungeonCountResult&) {}
void GS2U_MopUpCopyMapResult(const msg::GS2U_MopUpCopyMapResult&) {}
void GS2U_CopyMapFightCount(const msg::GS2U_CopyMapFightCount&) {}
void GS2U_ArtiDungeonBuy(const msg::GS2U_ArtiDungeonBuy&) {}
void GS2U_GetArtiDungeonInfoResult(const msg::GS2U_GetArtiDungeonInfoResult&) {}
void GS2U_quick_award_ret(const msg::GS2U_quick_award_ret&) {}
// The handlers are local to this file and are reached through this list, so a new one has to be
// added here too.
const Handlers handlers{
    GS2U_buyDungeonFightCountResult,
    GS2U_BuyDungeonCountResult,
    GS2U_MopUpCopyMapResult,
    GS2U_CopyMapFightCount,
    GS2U_ArtiDungeonBuy,
    GS2U_GetArtiDungeonInfoResult,
    GS2U_quick_award_ret};

}  // namespace

const Runs& runs(int64_t /*quickKind*/) { return notBuilt(); }
bool IsShowQuickReawrdBtn(int64_t /*quickKind*/) { return notBuilt(); }
bool CheckEnterTimes(int64_t /*quickKind*/) { return notBuilt(); }
bool CheckQuickTimes(int64_t /*quickKind*/, bool /*silent*/) { return notBuilt(); }
bool CheckEnterPBEnoughCost(int64_t /*dungeonId*/, bool /*diamonds*/) { return notBuilt(); }
void U2GS_WorldBoss_quick_award(int64_t /*mapId*/) { notBuilt(); }
void OpenPersonSettlePanel(const msg::GS2U_CopyMapSettleAccounts& /*end*/) { notBuilt(); }

// Both ids keep their default of 0, which means no suggestion.
BossAt GetVIPBestMapID() { return {}; }

}  // namespace TheOmenManager
