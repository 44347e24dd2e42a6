/*
 * Manages the pieces a spirit wears or has in store, and the levels of the places they are worn
 * in. News arrives in two streams: one replaces the records of places, the other the random
 * attributes of pieces. The two meet in wornAt(), which follows the id in a place's record to the
 * piece, and on which scores, tips and raises build. Values from the tables are put into a piece
 * by fillIn(), whether it comes from the bags, a cell or a link.
 */
#include "shared/growth/Growth/SpiritGear.h"

#include "core/recordText.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/growth/Growth/Growth.h"
#include "shared/guides/GuideManager.h"
#include "shared/player/Me.h"

namespace layer {

using ScriptCallHost::phrase;

SpiritGear& gearOf(WhatGrows kind) { return growthOf(kind).gear; }

const Pieces<SpiritGear::Piece>& SpiritGear::pieces() const {
  // Built at the first use, and again when the state holds none. The callback completes the pieces
  // with their table values.
  if (!state_->pieces)
    state_->pieces.emplace(kind_.store, kind_.worn, [this](Piece& piece) { fillIn(piece); });
  return *state_->pieces;
}
void SpiritGear::fillIn(Piece& piece) const {
  auto row = kind_.pieces.Get(piece.m_cfg_id);
  // A piece that the table doesn't know keeps the values it has.
  if (!row) return;
  piece.m_part = row->Part;
  piece.m_lvLimit = row->LvLimit;
  piece.m_quality = ScriptCallHost::GetItemPinzhi(piece.m_cfg_id);
  piece.m_score = row->Score + EquipManager::attributeScore(piece.m_rand_props);
}

const msg::GearPlace& SpiritGear::at(int64_t place) const {
  // Stands in for positions out of range, so callers can read a level or id without checking the
  // place first.
  static const msg::GearPlace none{};
  return place >= 1 && place <= places ? state_->byPlace[static_cast<size_t>(place - 1)] : none;
}

void SpiritGear::takeNews(const msg::GearPlaceNews& news) {
  for (const msg::GearPlace& entry : news.m_eqs)
    if (entry.m_pos >= 1 && entry.m_pos <= places)
      state_->byPlace[static_cast<size_t>(entry.m_pos - 1)] = entry;
}
void SpiritGear::takeNews(const msg::GearNews& news) {
  // Makes sure that the pieces exist, since the loop reaches into the optional directly.
  pieces();
  for (const msg::GearEntry& entry : news.m_eqs)
    state_->pieces->newsOf(entry.m_uid).m_rand_props = entry.m_rand_props;
}

List<SpiritGear::Piece> SpiritGear::stored() const {
  List<Piece> all = pieces().stored();
  std::ranges::sort(all, std::less(), [](const Piece& piece) {
    // Negated values put the highest score first, then the highest quality. The ids settle ties,
    // so equal pieces keep a fixed order.
    return std::tuple(-piece.m_score, -piece.m_quality, piece.m_cfg_id, piece.m_uid);
  });
  return all;
}

LookupResult<SpiritGear::Piece> SpiritGear::wornAt(int64_t place) const {
  auto piece = pieces().find(at(place).m_uid);
  // The id in the place's record isn't enough: the piece must also be marked as worn.
  return piece && piece->m_isEquipOn ? piece : nullptr;
}

int64_t SpiritGear::countWorn(int64_t quality, int64_t order) const {
  return std::ranges::count_if(worn(), [&](const Piece& piece) {
    return piece.m_quality >= quality && ScriptCallHost::GetItemOrder(piece.m_cfg_id) >= order;
  });
}

int64_t SpiritGear::score() const {
  int64_t sum = 0;
  for (int64_t place = 1; place <= places; ++place)
    if (auto piece = wornAt(place)) sum += piece->m_score;
  return sum;
}
int64_t SpiritGear::levels() const {
  int64_t sum = 0;
  for (const msg::GearPlace& place : state_->byPlace)
    if (place.m_uid) sum += place.m_lv;
  return sum;
}

PieceTips SpiritGear::tipsOf(const Piece& piece) const {
  auto card = [](const Piece& piece) {
    return PieceCard{
        .cell = {.m_itemId = piece.m_cfg_id, .m_id = piece.m_uid, .m_score = piece.m_score},
        .facts =
            {phrase("EquipPanel_Score", piece.m_score), phrase("GrowthPanel_NeedsSpirit", piece.m_lvLimit)},
        .isWorn = piece.m_isEquipOn,
        .sections = {{.lines = Section::attributes(EquipManager::asProperties(piece.m_rand_props))}}};
  };
  PieceTips tips{.piece = card(piece)};
  // No second card if the place is empty or the piece shown is itself the one worn there.
  if (auto worn = wornAt(piece.m_part); worn && worn->m_uid != piece.m_uid) tips.worn = card(*worn);
  return tips;
}
PieceTips SpiritGear::tipsOf(const ItemCellData& cell) const {
  // A piece the player holds is shown with its random attributes; otherwise only the item id is
  // known, and the tips go without them.
  if (auto held = find(cell.m_id)) return tipsOf(*held);
  Piece piece{.m_cfg_id = cell.m_itemId};
  fillIn(piece);
  return tipsOf(piece);
}
PieceTips SpiritGear::tipsOf(std::string_view link) const {
  Piece piece;
  if (!readNormalized(link, {{msg::GearLinkShape, &piece}})) return {};
  fillIn(piece);
  return tipsOf(piece);
}

bool SpiritGear::isUnlocked() const { return !GuideManager::isLocked(kind_.functionId); }

bool SpiritGear::isBreakDue(int64_t place) const {
  auto piece = wornAt(place);
  if (!piece) return false;
  auto row = kind_.breaks.Get(key(kind_.pieces.Get(piece->m_cfg_id).orEmpty().Type, at(place).m_break_lv));
  // Due only at exactly the level in the row. If the row for the present breakthrough level says
  // 20, the place stops at 20 until that level rises and another row applies.
  return row && row->Lv == at(place).m_lv;
}

Raise SpiritGear::nextRaise(int64_t place) const {
  const msg::GearPlace& now = at(place);
  Raise next{.level = now.m_lv, .most = now.m_lv};
  auto piece = wornAt(place);
  if (!piece) return next;
  const int64_t type = kind_.pieces.Get(piece->m_cfg_id).orEmpty().Type;
  // The highest level of a type is read from its row for level 1.
  next.most = kind_.levels.Get(key(type, 1)).orEmpty().LvMax;
  if (next.isFull()) return next;
  // The row can be used unchecked, because isBreakDue() has just found it under the same key.
  if (isBreakDue(place)) next.costs = firstCost(kind_.breaks.Get(key(type, now.m_break_lv))->ItemConsume);
  else if (auto row = kind_.levels.Get(key(type, now.m_lv + 1))) next.costs = firstCost(row->ItemConsume);
  // Costs stay empty when there is no row for the next level, and then the step isn't allowed.
  next.allowed = !next.costs.empty() && isUnlocked();
  return next;
}

int64_t SpiritGear::levelFor(int64_t place) const { return kind_.places.Get(place).orEmpty().NeedLv; }

bool SpiritGear::betterWaits() const {
  if (!isUnlocked() || !spirit_.isUnlocked()) return false;
  // One element more than there are places, so that a place is its own index; 0 stays unused.
  std::array<bool, places + 1> open{};
  for (int64_t place = 1; place <= places; ++place)
    open[static_cast<size_t>(place)] = levelFor(place) <= PlayerInfo::me().level;
  auto fits = [&, level = spirit_.level()](const Piece& piece) {
    bool isPlace = piece.m_part >= 1 && piece.m_part <= places;
    bool canBeWorn = isPlace && piece.m_lvLimit <= level && open[static_cast<size_t>(piece.m_part)];
    // Returns the place a piece competes for, or 0 for none. Worn pieces take part even if their
    // limits aren't met now, so that loose ones are measured against them.
    return isPlace && (piece.m_isEquipOn || canBeWorn) ? piece.m_part : 0;
  };
  return !pieces().better(fits).empty();
}

bool SpiritGear::hasRedPoint() const {
  if (!isUnlocked()) return false;
  for (int64_t place = 1; place <= places; ++place)
    if (nextRaise(place).can()) return true;
  return betterWaits();
}

}  // namespace layer
