/*
 * Works out how pieces gain levels from experience, what a meal of other pieces gives and costs,
 * and what comes back when a piece is taken apart. The level functions all build on needExp(),
 * whose 0 ends their loops. feeding() totals a choice of uids, food() and helpersPieces() supply
 * the sorted candidates, and productsOf() turns experience back into items. Opening the panel
 * through openStrengthening() marks the day, which puts out the red dot of strengtheningIsRed()
 * until the next one.
 */
#include "config/columns.h"
#include "core/anyOf.h"
#include "core/textAndNumbers.h"
#include "features/astrolabes/AstrolabeManagerPrivate.h"
#include "features/collection/AlbumManager.h"
#include "host/Items.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/ServerValueManager.h"
#include "shared/tips/Tips.h"

namespace layer {

using ScriptCallHost::phrase;

// Pieces gain levels by eating others. Whoever takes them apart gets back what they ate.
namespace AstrolabeManager {
static constexpr std::string_view strengthenMark = "AstrolabeStrengthOnce";

// Experience from this level to the next. 0 means that there is no next step: the row is missing,
// the level is the highest, or the table asks for nothing.
int64_t needExp(int64_t place, int64_t level) {
  const auto row = PantheonEquipStrengthData.Get(key(place, level));
  return row && level < row->MaxLv ? std::max<int64_t>(row->NeedExp, 0) : 0;
}
// If the remaining steps cost 100 and 200, the third call gives 0 and the sum is 300.
int64_t expToTop(int64_t place, int64_t level) {
  int64_t sum = 0;
  while (int64_t need = needExp(place, level++)) sum = math::sum(sum, need);
  return sum;
}
// Spends exp step by step. From level 3 with 350, and steps that cost 100, 200 and 300, 50 are
// left after two steps and the result is 5.
int64_t levelWith(const AstroPiece& piece, int64_t exp) {
  int64_t level = piece.m_intensity_level;
  int64_t need = needExp(piece.m_place, level);
  while (need > 0 && need <= exp) {
    exp -= need;
    need = needExp(piece.m_place, ++level);
  }
  return level;
}

static int64_t setup(std::string_view key) { return ScriptCallHost::GetGlobalSetupParam(key); }
int64_t preciousQuality() { return setup("OtherEquipStrengthen"); }

// Uids that are no longer found are skipped. Doubling costs currency and applies only to untouched
// pieces; the others still give their plain experience.
Feeding feeding(const List<int64_t>& uids, bool isDouble) {
  struct Price {
    int64_t currency = 0, count = 0, experience = 0;
  } price;
  // The first row holds the currency, its count and the experience bought for it. Without a row
  // all three stay 0, and the check of price.experience below keeps anything from being doubled.
  if (const Rows& setting = ScriptCallHost::GetGlobalSetupTextParam2("shenShouBuyExp"); !setting.empty())
    price = {setting[0][0], setting[0][1], setting[0][2]};
  Feeding all{.price = Cost{price.currency}};
  int64_t paid = 0;
  for (int64_t uid : uids) {
    auto piece = pieces().find(uid);
    if (!piece) continue;
    // A stack of material is eaten whole: 5 items worth 10 each give 50, plus any experience the
    // stack already holds.
    const int64_t count = isMaterial(*piece) ? piece->m_amount : 1;
    const int64_t exp = math::sum(piece->m_intensity_t_exp, math::product(piece->m_worth, count));
    all.exp = math::sum(all.exp, exp);
    all.isPrecious |= !isMaterial(*piece) && piece->m_quality >= preciousQuality();
    if (isDouble && price.experience > 0 && isUntouched(*piece)) paid = math::sum(paid, exp);
  }
  // What is paid for counts a second time. An untouched piece of 100 and a strengthened one of 50
  // give 150, then 250.
  all.exp = math::sum(all.exp, paid);
  // Multiplied before it is divided, so the price is worked out for the whole sum and not rounded
  // piece by piece.
  all.price.count = math::howMany(math::product(paid, price.count), price.experience);
  return all;
}

// The pointers are borrowed from the store, so callers should take what they need at once, as
// Fodder::renew() does with the uids.
List<const AstroPiece*> food() {
  List<const AstroPiece*> all;
  const int64_t tooGood = setup("shenShouEquipFortified");
  for (const AstroPiece& piece : pieces().stored())
    if (isMaterial(piece) ? piece.m_amount > 0 : piece.m_place >= firstPlace && piece.m_quality < tooGood)
      all.push_back(&piece);
  // Materials first, then higher levels, then higher qualities. The uid comes last to settle ties,
  // since this sort isn't stable.
  std::ranges::sort(all, {}, [](const AstroPiece* piece) {
    return std::tuple(
        !isMaterial(*piece), -piece->m_intensity_level, -piece->m_quality, piece->m_cfg_id, piece->m_uid);
  });
  return all;
}

// The pieces worn by helping astrolabes, lowest level first, the other way round from food().
List<int64_t> helpersPieces() {
  List<const AstroPiece*> all;
  for (const auto& [id, astrolabe] : astrolabes())
    if (astrolabe.m_assist_pos)
      for (const auto& entry : astrolabe.m_equips)
        if (auto piece = pieces().find(entry.m_equip_uid)) all.push_back(&*piece);
  std::ranges::sort(all, {}, [](const AstroPiece* piece) {
    return std::tuple(piece->m_intensity_level, piece->m_cfg_id, piece->m_uid);
  });
  List<int64_t> uids;
  for (auto piece : all) uids.push_back(piece->m_uid);
  return uids;
}

bool strengtheningIsRed() {
  if (!ServerValueManager::isNewDayFor(strengthenMark) || !helperCount()) return false;
  int64_t exp = 0;  // of all in store; of a stack only one item counts
  for (const AstroPiece& piece : pieces().stored())
    exp = math::sum(exp, math::sum(piece.m_worth, piece.m_intensity_t_exp));
  for (const auto& [id, astrolabe] : astrolabes())
    if (astrolabe.m_assist_pos)
      for (const auto& entry : astrolabe.m_equips)
        if (auto piece = pieces().find(entry.m_equip_uid)) {
          const int64_t need = needExp(piece->m_place, piece->m_intensity_level);
          // One worn piece that could gain a level is enough.
          if (need > 0 && need <= exp) return true;
        }
  return false;
}

void openStrengthening(int64_t uid) {
  // The day is marked before the check for helpers, so the dot goes out even if the panel doesn't
  // open.
  if (ServerValueManager::isNewDayFor(strengthenMark)) {
    ServerValueManager::markToday(strengthenMark);
    emitChanged();
  }
  if (!helperCount()) return say("AstrolabeText39");
  // The way back is taken now, while the caller's surroundings are still current, and used only if
  // the battle panel isn't open by then.
  AstrolabeStrengthPanel.Open({uid, [back = around().back] {
                                 if (!AlbumManager::helpBattlePanel.isOpen()) back();
                               }});
}
// Passes 0 in place of a uid, and neither marks the day nor asks for helpers.
void goToStrengthening(Callback<> back) { AstrolabeStrengthPanel.Open({0, std::move(back)}); }

// What taking a piece apart gives: (number, item), the item with the most experience first

static const Rows& products() { return ScriptCallHost::GetGlobalSetupTextParam2("shenShouDisassemble"); }

bool isFromSplit(int64_t itemId) {
  return std::ranges::any_of(products(), [=](auto& product) { return product[1] == itemId; });
}
// Fills up with the first item and passes the rest on. With items worth 100 and 10, 235 gives 2
// and 3, and the last 5 are lost. The order of the rows matters: with the small item first, the
// large one would hardly ever be given.
List<ItemCellData> productsOf(int64_t exp) {
  List<ItemCellData> all;
  for (const auto& [number, item] : rowsOf<2>(products())) {
    const int64_t worth = ScriptCallHost::GetItemUseParam1(item);
    // Also keeps a worth of 0 away from the division.
    if (worth <= 0 || exp < worth) continue;
    all.push_back({.m_itemId = item, .m_itemNum = exp / worth, .m_bind = 1});
    exp %= worth;
  }
  return all;
}
void addTakeApartButton(const AstroPiece& piece, List<TipsButton>& buttons) {
  // The button keeps the uid and not the piece, which may be gone by the time it is pressed.
  if (!productsOf(piece.m_intensity_t_exp).empty())
    buttons.push_back({phrase("fuwentext38"), [uid = piece.m_uid] { AstrolabeSplitPanel.Open(uid); }});
}

}  // namespace AstrolabeManager
}  // namespace layer
