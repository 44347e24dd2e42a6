/*
 * Carries out what the player does with the seals of one line, and takes in what the server says
 * about them. What differs between lines, such as tables, texts, conditions and requests, comes
 * from `kind`. An action checks the seals at hand and then sends a request; it changes no seal
 * itself. Levels and places arrive through takeNews(), which writes them into the news of the
 * pieces, while the apply methods report an outcome and emit `changed`. Growth steps are described
 * as a Raise, which both the red dots and the growth checks rely on.
 */
#include "shared/growth/Growth/Seals.h"

#include <ranges>
#include <set>

#include "core/eventHub.h"
#include "core/recordText.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/PlayerPrefs.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/growth/SealPanels.h"
#include "shared/guides/GuideManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/player/Me.h"

namespace layer {

using msg::Seal;
using ScriptCallHost::phrase;

namespace {

bool isPiece(const Seal& seal) { return ScriptCallHost::GetItemDetailedType(seal.m_cfg_id) == 1; }
bool isMaterial(const Seal& seal) { return ScriptCallHost::GetItemDetailedType(seal.m_cfg_id) == 3; }
int64_t quality(const Seal& seal) { return ScriptCallHost::GetItemPinzhi(seal.m_cfg_id); }

}  // namespace

void SoulsOrRunes::complete(Seal& seal) {
  seal.m_level = isPiece(seal) ? std::max<int64_t>(seal.m_level, 1) : 0;
  // News of a place can stay stored after the seal is taken off, so the old place is cleared here.
  if (!seal.m_isEquipOn) seal.m_position = 0;
}

const SealLevelRow& SoulsOrRunes::row(const Seal& seal, int64_t level) const {
  return kind.levels.Get(key(seal.m_cfg_id, level)).orEmpty();
}
bool SoulsOrRunes::isNeverRaised(int64_t uid) const {
  const auto seal = find(uid);
  return seal && !seal->m_isEquipOn && seal->m_level == 1 && !seal->m_star && !seal->m_stage;
}
int64_t SoulsOrRunes::limit() const { return capacityOf(kind.store); }
List<Seal> SoulsOrRunes::sorted() const {
  List<Seal> all = stored();
  // Negated values put the highest first, while the item type ascends: pieces (1) come before
  // materials (3). Seals equal in all of this keep the order of the bag.
  std::ranges::stable_sort(all, {}, [](const Seal& seal) {
    return std::tuple(
        ScriptCallHost::GetItemDetailedType(seal.m_cfg_id), -quality(seal), -seal.m_level, -seal.m_star,
        -seal.m_stage, -seal.m_cfg_id);
  });
  return all;
}

// ---- what the server tells ----

void SoulsOrRunes::takeNews(const msg::SealEntry& news) const {
  Seal& seal = kind.pieces().newsOf(news.m_uid);
  seal.m_level = news.m_level;
  seal.m_star = news.m_star;
  seal.m_stage = news.m_stage;
}
void SoulsOrRunes::takeNews(const msg::SealPosition& news) const {
  // A negative position from the server means the place for cores. It is stored as kind.core, so
  // that it can be compared with the other places.
  kind.pieces().newsOf(news.m_uid).m_position = news.m_position < 0 ? kind.core : news.m_position;
}
void SoulsOrRunes::applyMove(const msg::SealPosition& news) const {
  // News without a uid says that a seal was taken off. A uid that isn't in either bag stores
  // nothing, but `changed` is emitted in every case.
  if (!news.m_uid) {
    say("已卸下！");
  } else if (find(news.m_uid)) {
    takeNews(news);
    say("装配成功！");
    SFXManager::Play2DSound("*longyinxiangqian");
  }
  eventHub::emit(changed);
}
void SoulsOrRunes::applyGrowth(const msg::SealAnswer& answer, std::string_view textKey) const {
  // The answer brings no new level, star or stage into the seal; takeNews() does that.
  if (succeeded(answer.m_err_code, textKey, "*longyinshengji")) eventHub::emit(changed);
}
void SoulsOrRunes::applyResolve(const msg::SealAnswer& answer) const {
  if (succeeded(answer.m_err_code)) BreakDown::tellDone(changed, "分解成功！", kind.resolve);
}
void SoulsOrRunes::applySeparation(const msg::SealAnswer& answer) const {
  if (!succeeded(answer.m_err_code)) return;
  if (mainOf(*this).isOpen()) say(kind.texts.separated);
  eventHub::emit(changed);
}

// ---- growth ----

Raise SoulsOrRunes::nextLevel(const Seal& seal) const {
  // The row of the present level holds both the highest level and the price of the next one.
  // Without a row `most` equals the level, so the step counts as full and can() is false.
  const auto row = kind.levels.Get(key(seal.m_cfg_id, seal.m_level));
  return {
      .level = seal.m_level,
      .most = row ? row->MaxLv : seal.m_level,
      .allowed = bool(row),
      .costs = allCosts(row.orEmpty().NextItem)};
}
PropertyList SoulsOrRunes::attributes(const Seal& seal, int64_t level) const {
  PropertyList all;
  all.addRows(row(seal, level).StrengthAttribute);
  return all;
}
Raise SoulsOrRunes::nextStar(const Seal& seal) const {
  const auto type = kind.types.Get(seal.m_cfg_id);
  const auto row = kind.stars.Get(key(seal.m_cfg_id, seal.m_star));
  // Only a row in `types` can forbid stars; an item without one may have them. `why` is filled for
  // this case alone, not when stars aren't open yet or the row is missing.
  const bool can = !type || type->CanUpStar;
  return {
      .level = seal.m_star,
      .most = row ? row->MaxStarLv : seal.m_star,
      .allowed = row && kind.starOpen() && can,
      .costs = allCosts(row.orEmpty().NextStarItem),
      .why = can ? std::string() : phrase("Seal_NoStars")};
}
Raise SoulsOrRunes::nextStage(const Seal& seal) const {
  const auto type = kind.types.Get(seal.m_cfg_id);
  const auto row = kind.steps.Get(key(seal.m_cfg_id, seal.m_stage));
  const bool can = !type || type->CanUpStep;
  return {
      .level = seal.m_stage,
      .most = row ? row->MaxStepLv : seal.m_stage,
      .allowed = row && kind.stageOpen() && can,
      .costs = allCosts(row.orEmpty().NextStepItem),
      .why = can ? std::string() : phrase("Seal_NoStages")};
}

bool SoulsOrRunes::canGrow(const Seal& seal) const {
  return guarded([&] { return nextLevel(seal).can() || nextStar(seal).can() || nextStage(seal).can(); });
}

// ---- places ----

void SoulsOrRunes::wear(const Seal& seal) const {
  const Texts& texts = kind.texts;
  const bool isCore = kind.isCore(seal);
  std::set<int64_t> taken;
  const Seal* same = nullptr;  // the worn one of the same kind
  for (const Seal& other : worn()) {
    taken.insert(other.m_position);
    // Type 0 stands for no known type and never counts as the same kind.
    if (typeOf(seal) && typeOf(other) == typeOf(seal)) same = &other;
  }
  int64_t position = 0;
  if (same) {
    // The new seal takes over the place of the worn one of its type, so either both must be cores
    // or neither.
    if (isCore != (same->m_position == kind.core))
      return say(isCore ? texts.coreElsewhere : texts.otherInCore);
    // Quality decides before level: quality 4 at level 1 may replace quality 3 at level 9. An
    // equal pair is refused as well.
    if (kind.onlyBetter && std::pair(quality(seal), seal.m_level) <= std::pair(quality(*same), same->m_level))
      return say(texts.notBetter);
    position = same->m_position;
  } else if (isCore) {
    if (taken.contains(kind.core)) return say(texts.coreTaken);
    position = kind.core;
  } else {
    // Finds the lowest free place, counting from 1: with 1, 2 and 4 taken it stops at 3. Reaching
    // kind.core means that all the common places are taken.
    while (taken.contains(++position)) {
    }
    if (position >= kind.core) return say(texts.noneFree);
  }
  if (position < 1) return;  // the server hasn't told yet where the worn one lies
  if (!contains(kind.openPlaces(), position)) return say(texts.notOpen);
  kind.putOn({.m_uid = seal.m_uid, .m_position = position});
}

Function<bool(const Seal&)> SoulsOrRunes::fits(int64_t position) const {
  // The worn types are gathered once, so that the returned function can run over a whole bag. It
  // is a snapshot and must not be kept after the worn seals change. Unlike wear(), it rejects
  // every type that is already worn, so it suits filling a free place but not replacing a seal.
  std::set<int64_t> types;
  for (const Seal& other : worn()) types.insert(typeOf(other));
  return [this, isForCores = position == kind.core, types = std::move(types)](const Seal& seal) {
    return isPiece(seal) && kind.isCore(seal) == isForCores && isKnown(seal.m_cfg_id) &&
           !types.contains(typeOf(seal));
  };
}
void SoulsOrRunes::wearBest(int64_t position) const {
  auto fitting = stored() | std::views::filter(fits(position));
  const auto best = std::ranges::max_element(fitting, {}, [this](const Seal& seal) {
    // Attributes are counted in the row of level 1, whatever level the seal has, and they outweigh
    // quality and growth. The uid comes last, so that two seals alike in all else still have a
    // definite order.
    return std::tuple(
        row(seal, 1).StrengthAttribute.size(), quality(seal), seal.m_level, seal.m_star, seal.m_stage,
        seal.m_uid);
  });
  // Also the result when no seal fits at all, so `best` must not be read before this check.
  if (best == fitting.end()) return say(kind.texts.nothingFits);
  kind.putOn({.m_uid = best->m_uid, .m_position = position});
}
bool SoulsOrRunes::canFill(int64_t position) const { return std::ranges::any_of(stored(), fits(position)); }

void SoulsOrRunes::takeOff(const Seal& seal) const {
  // The seal returns to the loose ones, which needs a free slot.
  if (isFull()) return say(kind.texts.bagFull);
  kind.takeOff({.m_uid = seal.m_uid, .m_position = seal.m_position});
}
void SoulsOrRunes::separate(int64_t uid) const {
  if (isFull()) return say(kind.texts.bagFull);
  // Only the uid goes into the functions below. The pointer found here may be invalid by the time
  // the player answers, so the seal is looked up again.
  if (const auto seal = find(uid))
    CommonNotice::askToConfirm(
        phrase("Seal_AskSeparate", ItemDisplay::itemName(seal->m_cfg_id)),
        unlessChanged(
            [this, uid] {  // it may be worn by then
              const auto seal = find(uid);
              return seal && !seal->m_isEquipOn;
            },
            [this, uid] { kind.separate({.m_uid = uid}); }));
}

// Red if a worn seal can pay for a whole step of growth, or if a loose one fits into a place that
// is open and free. A loose seal that could only replace a worn one doesn't count, because fits()
// rejects its type.
bool SoulsOrRunes::isRed() const {
  if (GuideManager::isLocked(kind.functionId)) return false;
  std::set<int64_t> taken;
  for (const Seal& seal : worn()) {
    if (canGrow(seal)) return true;
    taken.insert(seal.m_position);
  }
  int64_t core = 0, other = 0;  // free places; one `other` is enough, as they all take the same seals
  for (int64_t position : kind.openPlaces())
    if (!taken.contains(position)) (position == kind.core ? core : other) = position;
  // 0 means that no such place is free, as places count from 1. With 2 and 5 free, `other` ends up
  // as 5.
  return (core && canFill(core)) || (other && canFill(other));
}

// ---- resolving ----

bool SoulsOrRunes::resolvesItself() const {
  // The key contains the player's id, so each player on a device has their own setting.
  // openResolve() hands the same key to its screen; the two must stay alike.
  return PlayerPrefs::GetInt(str(kind.setting, PlayerInfo::me().id)) != 0;
}
bool SoulsOrRunes::resolvePoor() const {
  // Until the levels are told, a raised seal still has level 1 from complete() and could pass for
  // a poor one below.
  if (!kind.isTold()) return false;
  constexpr int64_t poor = 1;
  msg::SealAsk ask;
  for (const Seal& seal : stored()) {
    // Materials go whatever their quality. A seal goes only at level 1, with a single attribute
    // and a quality of at most 1.
    if (isMaterial(seal) ||
        (seal.m_level == 1 && row(seal, 1).StrengthAttribute.size() == 1 && quality(seal) <= poor))
      ask.m_uids.push_back(seal.m_uid);
  }
  if (!ask.m_uids.empty()) kind.resolveSeals(ask);
  // True means that a request was sent, not that the bag already has room again.
  return !ask.m_uids.empty();
}
List<ItemCellData> SoulsOrRunes::resolveGains(const List<int64_t>& uids) const {
  List<ItemCellData> goods;
  for (int64_t uid : uids) {
    const auto seal = find(uid);
    // A seal may have left the bag since it was chosen; it then adds nothing.
    if (!seal) continue;
    const auto& level = row(*seal, seal->m_level);
    // An amount of 0 counts as one piece, and a stack of 5 gives everything five times.
    const int64_t count = std::max<int64_t>(seal->m_amount, 1);
    addGoods(goods, level.ResolveItem, count);
    addGoods(goods, level.ResolveLvItem, count);
    // What the stage gives back is in a table of its own, found by stage instead of level.
    addGoods(goods, kind.steps.Get(key(seal->m_cfg_id, seal->m_stage)).orEmpty().ResolveStepItem, count);
  }
  return goods;
}
// Only materials and seals with a single attribute can be resolved.
void SoulsOrRunes::openResolve() const {
  // Passed to the screen as a function rather than a finished list, so that each call shows the
  // seals as they are then.
  auto loose = [this] {
    List<ItemCellData> cells;
    for (const Seal& seal : sorted())
      if (isMaterial(seal) || row(seal, seal.m_level).StrengthAttribute.size() == 1)
        cells.push_back(cellOf(seal));
    return cells;
  };
  const Screen<BreakDown> screen{.path = BreakDown::screen, .name = kind.resolve, .chain = 130, .layer = 2};
  // These functions hold `this`, so the object must outlive the screen.
  screen.Open(
      {.items = loose,
       .changed = std::string(changed),
       .line = kind.resolve,
       .gives = [this](const List<int64_t>& uids) { return resolveGains(uids); },
       .ask = [this](const List<int64_t>& uids) { kind.resolveSeals({.m_uids = uids}); },
       .automatic = str(kind.setting, PlayerInfo::me().id)});
}

// ---- screens ----

ItemCellData SoulsOrRunes::cellOf(const Seal& seal) {
  return {
      .m_itemId = seal.m_cfg_id,
      .m_itemNum = seal.m_amount > 1 ? seal.m_amount : 0,
      .m_id = seal.m_uid,
      .m_bind = seal.m_bind,
      .m_star = seal.m_star,
      .m_level = seal.m_level,
      .m_stage = seal.m_stage};
}
PieceTips SoulsOrRunes::tipsOf(const Seal& seal) const {
  auto card = [this](const Seal& seal) {
    const PropertyList all = attributes(seal, seal.m_level);
    PieceCard card{
        .cell = cellOf(seal),
        .facts =
            {phrase(kind.isCore(seal) ? "Seal_IsCore" : "Seal_IsCommon"),
             phrase("Seal_AtLevel", seal.m_level)},
        .battleValue = BattleValueManager::battleValue(all),
        .isWorn = seal.m_isEquipOn,
        .sections = {{.title = phrase("attribute_base_show"), .lines = Section::attributes(all, "+")}}};
    if (seal.m_star) card.facts.push_back(phrase("Seal_AtStar", seal.m_star));
    if (seal.m_stage) card.facts.push_back(phrase("Seal_AtStage", seal.m_stage));
    return card;
  };
  PieceTips tips{.piece = card(seal)};
  // The uid is compared too, so that a worn seal isn't shown beside itself.
  for (const Seal& other : worn())
    if (typeOf(other) == typeOf(seal) && other.m_uid != seal.m_uid) tips.worn = card(other);
  return tips;
}
PieceTips SoulsOrRunes::tipsOf(const ItemCellData& cell) const {
  if (const auto held = find(cell.m_id)) return tipsOf(*held);
  // For an item that the player doesn't hold, a bare seal is made up. Its level is at least 1, as
  // for any piece, and the star and stage of the cell are left out.
  return tipsOf(Seal{.m_cfg_id = cell.m_itemId, .m_level = std::max<int64_t>(cell.m_level, 1)});
}
PieceTips SoulsOrRunes::tipsOf(std::string_view link) const {
  msg::SealLink seal;
  // A link that can't be read gives empty tips.
  return readNormalized(link, {{msg::SealLink::shape, &seal}}) ? tipsOf(seal) : PieceTips{};
}

void SoulsOrRunes::openMain(Callback<> back) const { mainOf(*this).Open({this, std::move(back)}); }
void SoulsOrRunes::openGrowthIf(bool isOpen, int64_t page, Callback<> back) const {
  if (isOpen) return openGrowth(page, std::move(back));
  say("AutoExport1611");
  back();
}

void SoulsOrRunes::openGrowth(int64_t page, Callback<> back) const {
  if (worn().empty()) {
    say(kind.texts.noneWorn);
    // `back` must run on this way out too, and before it is moved away below.
    return back();  // the caller's screen has already closed
  }
  openMain(std::move(back));
  // Opened after the main screen, which alone receives `back`. worn()[0] relies on the check for
  // an empty list above.
  growthOf(*this).Open({this, worn()[0].m_uid, page});
}

}  // namespace layer
