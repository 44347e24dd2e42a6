/*
 * Messages enter through the handlers listed at the end: lists, updates and deletions go to the
 * stores, while replies to requests lead to notices, sounds, popups or a changed look of the
 * player. Several replies carry only an id, so they count on the stores having the piece already.
 * The one state kept here is takenOff: it joins the removal of a piece with a later reply that
 * puts on a fresh one, and is cleared once the player has answered the question about it.
 */
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "core/message.h"
#include "host/Equipment.h"
#include "host/Items.h"
#include "host/LocalPlayer.h"
#include "host/SFXManager.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "shared/artifacts/ArtifactGemManager.h"
#include "shared/artifacts/ArtifactManager.h"
#include "shared/cells/ItemCellData.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/equipment/EquipScreens.h"
#include "shared/equipment/EquipTakeOverManager.h"
#include "shared/equipment/OlderFashions.h"
#include "shared/equipment/OlderPieces/OlderPieces.h"
#include "shared/gains/Gains.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/PopupManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/GrowthLight.h"

namespace layer {

// Hears all that the server tells of the older equipment, its gems and fashions, and passes it on to
// their managers.
namespace EquipMessage {
namespace {

// The bag types in these messages. Other messages have other numbers.
enum Bag : int64_t { equipment = 5, artifact = 8, fashion = 12, gem = 13 };

// The stores

void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all) {
  // All four stores get the whole list, unlike updates and deletions, which go to one store by
  // their bag type.
  OlderPieces::GS2U_EquipmentList(all);
  OlderFashions::GS2U_EquipmentList(all);
  ArtifactGemManager::GS2U_EquipmentList(all);
  ArtifactManager::GS2U_EquipmentList(all);
}
void GS2U_EquipmentUpdate(const msg::GS2U_EquipmentUpdate& news) {
  // A bag type that isn't named here is ignored.
  switch (news.m_bagType) {
    case equipment: return OlderPieces::updatePiece(news.m_equipment);
    case artifact: return ArtifactManager::storeArtifact(news.m_equipment);
    case fashion: return OlderFashions::updateFashion(news.m_equipment);
    case gem: return ArtifactGemManager::storeGem(news.m_equipment);
  }
}
// Equipment isn't handled here: a piece is forgotten when its item leaves the bag.
void GS2U_EquipmentDelete(const msg::GS2U_EquipmentDelete& gone) {
  if (gone.m_bagType == artifact) ArtifactManager::forget(gone.m_equipmentID);
  if (gone.m_bagType == fashion) OlderFashions::forgetFashion(gone.m_equipmentID);
  if (gone.m_bagType == gem) ArtifactGemManager::forgetGem(gone.m_equipmentID);
}

// Wearing. A fresh piece can take over what was done to the one that it replaces.

AccountState<int64_t> takenOff;  // the last piece that was taken off and has something to hand over

// A piece is worth remembering from Character 2 on and from the level in Equip_Ambit_level, or 5
// if that isn't set. One that falls short, or a null, leaves the piece remembered earlier in
// place.
void rememberTakenOff(LookupResult<EquipmentRecord> piece) {
  auto item = piece ? ItemData.Get(piece->m_cfgID) : nullptr;
  if (item && item->Character >= 2 &&
      piece->m_level >= ScriptCallHost::GetGlobalSetupParam("Equip_Ambit_level", 5))
    *takenOff = piece->m_equipmentID;
}

void GS2U_EquipInherit(const msg::GS2U_EquipInherit& reply) {
  succeeded(reply.m_errorCode, "SmelterPanel_TakenOver");
}
void offerInheritance(int64_t to) {
  auto piece = OlderPieces::findPiece(to);
  if (!piece || !OlderPieces::isFresh(*piece)) return;
  // `from` is copied, so the question stays about this piece even if another is taken off
  // meanwhile. The test runs now and is also handed over with the question, since the piece can be
  // sold or worn again before the player answers.
  auto isGone = [from = *takenOff] {  // true if no piece was taken off, or if it was sold or put on again
    return !OlderPieces::findPiece(from) || OlderPieces::isWornByPlayer(from);
  };
  if (isGone()) return;
  // If the question is about piece 7 and piece 9 has been taken off since, takenOff is 9 and
  // stays, so 9 can still be offered.
  auto forget = [from = *takenOff] {  // but not another piece, taken off while the question was open
    if (*takenOff == from) *takenOff = 0;
  };
  auto agreed = [from = *takenOff, to, forget] {
    forget();
    EquipTakeOverManager::openTakeOver(from, to);
  };
  // Both answers forget the piece, so the player isn't asked about it again unless it is taken off
  // once more.
  CommonNotice::askInTurn(
      ScriptCallHost::phrase("本装备可继承换下装备的强化，洗炼，精炼，是否前往继承？"), agreed, forget, {},
      {}, 0, isGone);
}

void GS2U_ChangePlayerEquip(const msg::GS2U_ChangePlayerEquip& reply) {
  // OlderPieces has to hear the reply first, as it returns the id of the piece that came off.
  // Remembering that one before offerInheritance runs lets a fresh piece take over from the very
  // piece it replaces.
  rememberTakenOff(OlderPieces::findPiece(OlderPieces::GS2U_ChangePlayerEquip(reply)));
  if (refused(reply.m_errorCode)) return;
  SFXManager::Play2DSound("Sounds/UI/ui_chuandaizhuangbei");
  // An id of 0 means that a piece was only taken off. The sound plays for that too, but there is
  // nothing that could inherit.
  if (!reply.m_equipmentID) return;
  eventHub::emit("clearcurrentpush", reply.m_equipmentID);
  offerInheritance(reply.m_equipmentID);
}
void GS2U_ChangeBattleHeroEquip(const msg::GS2U_ChangeBattleHeroEquip& reply) {
  OlderPieces::GS2U_ChangeHeroEquip(reply);
  // The result isn't used, because nothing more follows here in either case.
  refused(reply.m_errorCode);
}

void GS2U_ChangePlayerFashion(const msg::GS2U_ChangePlayerFashion& reply) {
  if (reply.m_errorCode) return;
  // The message counts fashions from 0 and the store from 1, so index 0 is slot 1. `before` is the
  // fashion that was worn there, needed below to take it off.
  int64_t before = OlderFashions::changeWorn(reply.m_career, reply.m_fashionIndex + 1, reply.m_equipmentID);
  // The store keeps the fashions of every career, but only a change for the current one may touch
  // the figure on screen.
  if (reply.m_career == PlayerInfo::me().career) {
    if (reply.m_equipmentID) {
      if (auto fashion = OlderFashions::findFashion(reply.m_equipmentID))
        LocalPlayer::EquipWithFashion(fashion->m_cfgID, true);
    } else if (before) {
      // The fashion comes off first. The loop then covers both slots, whichever changed: slot 1
      // lies over equipment place 1 and slot 2 over place 5, and a piece is put on show only where
      // its slot is now empty.
      if (auto fashion = OlderFashions::findFashion(before))
        LocalPlayer::EquipWithFashion(fashion->m_cfgID, false);
      // Without a fashion the equipment of that place shows.
      for (auto [slot, place] : {std::pair{1, 1}, {2, 5}})
        if (auto piece = OlderPieces::pieceWornAt(place); piece && !OlderFashions::fashionWornAt(slot))
          LocalPlayer::EquipWithEquipment(piece->m_cfgID, true);
    }
  }
  eventHub::emit(OlderFashions::changed);
}
void GS2U_ChangePlayerFashionShow(const msg::GS2U_ChangePlayerFashionShow& reply) {
  refused(reply.m_errorCode);
}

// Raising

void GS2U_EquipAddLevel(const msg::GS2U_EquipAddLevel& reply) {
  // The change is announced even after a failure, but GrowthLight::risen only after a success.
  eventHub::emit(OlderPieces::changed);
  if (!reply.m_errorCode) eventHub::emit(GrowthLight::risen);
}
void GS2U_TreaAddQuality(const msg::GS2U_TreaAddQuality& reply) {
  if (reply.m_errorCode) CommonNotice::floatText(str("self.GS2U_TreaAddQuality", reply.m_errorCode));
}
void GS2U_TreaAddExp(const msg::GS2U_TreaAddExp& reply) {
  if (reply.m_errorCode) CommonNotice::floatText(str("self.GS2U_TreaAddExp", reply.m_errorCode));
}

void showMasterRaised(EquipScreens::Master master, int64_t level, int64_t before) {
  // A lower level stays silent, while an equal one still opens the panel.
  if (level < before) return;
  // The panel waits for its turn among the popups, so the values are captured by copy: the message
  // is gone by then.
  PopupManager::openInTurn(PopupManager::raisedStar, [=] {
    EquipScreens::MasterRaisedPanel.onChain(master == EquipScreens::strengthening ? 1999 : 2000)
        .Open({master, level, before});
  });
}
void GS2U_SuitAddLevel(const msg::GS2U_SuitAddLevel& news) {
  showMasterRaised(EquipScreens::strengthening, news.m_newLevel, news.m_oldLevel);
}
void GS2U_SuitAddQuality(const msg::GS2U_SuitAddQuality& news) {
  showMasterRaised(EquipScreens::refining, news.m_newQuality, news.m_oldQuality);
}
void GS2U_SuitAddChara(const msg::GS2U_SuitAddChara& news) {
  // This stands before the popup and doesn't depend on it, so a level that fell reaches the
  // player's figure too, although showMasterRaised shows nothing for it.
  LocalPlayer::SetCharaSuitLevel(news.m_newChara);
  showMasterRaised(EquipScreens::grades, news.m_newChara, news.m_oldChara);
}

// Gems and artifacts

void showGem(int64_t id) {
  // The name comes from the stored gem. The update that brings the gem must therefore arrive
  // before the reply, or no notice appears.
  if (auto gem = ArtifactGemManager::findGem(id)) say("获得:{0}", ItemDisplay::itemName(gem->m_cfgID));
}
void GS2U_GemCreate(const msg::GS2U_GemCreate& reply) {
  if (refused(reply.m_errorCode)) return;
  // One reply can bring several gems, and each gets a notice of its own.
  for (const auto& made : reply.m_resultList) showGem(made.m_equipmentID);
}
void GS2U_GemHighCreate(const msg::GS2U_GemHighCreate& reply) {
  if (!refused(reply.m_errorCode)) showGem(reply.m_result.m_equipmentID);
}
void GS2U_ArtiReplacePote(const msg::GS2U_ArtiReplacePote& reply) {
  if (!refused(reply.m_errorCode)) say("炼化成功！");
}
// Making and taking apart

void GS2U_EquipSynt(const msg::GS2U_EquipSynt& reply) {
  // A success without items returns here, so that no empty window opens.
  if (refused(reply.m_errorCode) || reply.m_addItemList.empty()) return;
  CommonNotice::showGained(gains(reply));
}
void GS2U_ItemDecompose(const msg::GS2U_ItemDecompose& reply) {
  if (refused(reply.m_errorCode)) return;
  List<ItemCellData> gained;
  // The gains are looked up by the id of the item that was taken apart; the reply itself isn't
  // asked for them. If the lookup finds nothing, no window opens.
  for (auto [item, count] : ScriptCallHost::GetItemDecoItems(reply.m_itemDataID))
    gained.push_back({.m_itemId = item, .m_itemNum = count});
  if (!gained.empty()) CommonNotice::showGained(gained);
}

// A function above hears its message only if it stands in this list. The refusal entries are for
// replies that need nothing beyond the handling of an error, and the names with a namespace go
// straight to their manager.
const Handlers handlers{
    GS2U_EquipmentDelete,
    GS2U_EquipmentUpdate,
    GS2U_ChangePlayerEquip,
    GS2U_ChangeBattleHeroEquip,
    GS2U_EquipmentList,
    GS2U_EquipAddLevel,
    GS2U_TreaAddQuality,
    GS2U_TreaAddExp,
    GS2U_ArtiReplacePote,
    refusal<msg::GS2U_ChangeArtiGem>,
    GS2U_GemCreate,
    refusal<msg::GS2U_GemAddExp>,
    refusal<msg::GS2U_ChangeArtiArms>,
    ArtifactManager::GS2U_ChangePlayerArti,
    ArtifactManager::GS2U_ChangeBattleHeroArti,
    ArtifactManager::GS2U_ArtiWornList,
    GS2U_GemHighCreate,
    GS2U_ChangePlayerFashion,
    GS2U_ChangePlayerFashionShow,
    GS2U_SuitAddLevel,
    GS2U_SuitAddQuality,
    GS2U_SuitAddChara,
    GS2U_EquipInherit,
    GS2U_EquipSynt,
    OlderPieces::GS2U_FetterEquipAdd,
    OlderPieces::updateLinks,
    GS2U_ItemDecompose};

}  // namespace
}  // namespace EquipMessage

MODULE("manager/EquipMessage", EquipMessage)

}  // namespace layer
