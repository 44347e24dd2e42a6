/*
 * Keeps the player's cards and bonds and works out what can be activated or raised next. The list
 * of cards is built from the tables at first use; messages from the server then change it in
 * place, and an event tells listeners to read it again. nextActivation(), nextStar() and
 * nextQuality() describe a step with its limit and costs, and the checks behind red points, hints,
 * jumps and pushed items rest on such steps. Card messages must be stored before a notice is made,
 * as notice() reads the new step from the state.
 */
#include "features/collection/AlbumManager.h"

#include <set>

#include "config/ItemType.h"
#include "core/EventHandler.h"
#include "core/Module.h"
#include "core/ModuleState.h"
#include "core/elsewhere.h"
#include "core/eventHub.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "schema/AlbumManager.h"
#include "schema/GuideManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/Markup.h"
#include "shared/growth/Growable.h"
#include "shared/guides/GuideManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/items/PushedKind.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/screens/gates.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "shared/ways/JumpTarget.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using ScriptCallHost::phrase;

namespace AlbumManager {
namespace {

struct State {
  std::vector<CardEntry> cards;      // all cards of the game, in the order of their table
  std::map<int64_t, int64_t> bonds;  // the level of each
};
AccountState<State> state;

std::vector<CardEntry>& cards() {
  // An empty list means that nothing has been built yet, so a state that starts afresh fills
  // itself at the next call. Read the cards through this function and not from the state, or they
  // may be absent.
  if (!state->cards.empty()) return state->cards;
  for (const auto& row : IllustrationsBaseData.rows())
    state->cards.push_back({.id = row.ID, .star = row.Star, .qualityLevel = row.Quality});
  // Joins the table of places to the cards by BaseID. A place without a card is skipped, a card
  // without a place keeps no type, and if a card has several places the last one counts.
  for (const auto& place : IllustrationsTypeData.rows())
    if (auto card = lookUp(state->cards, place.BaseID, &CardEntry::id); card) {
      card->type = place.ID;
      card->line = place.Oder1;
      card->placeInLine = place.Oder2;
    }
  return state->cards;
}
// Gives access to the stored card itself, so updateCard() can write through the pointer. It is
// null for an id that isn't in the tables.
CardEntry* card(int64_t id) { return lookUp(cards(), id, &CardEntry::id); }
template <class Is>
LookupResult<CardEntry> firstCard(Is is) {
  return lookUpIf(cards(), [&](const CardEntry& card) {
    // A card without a type stands on no page. A damaged row throws, and is skipped.
    return card.type && guarded([&] { return is(card); });
  });
}

void emitChanged() { eventHub::emit(changed); }
// Compares the card's attributes with those of a step before. These are calculated, as the servers may have
// sent the new step before their answer.
GrownNotice notice(std::string_view titleKey, int64_t id, int64_t CardEntry::* raised = nullptr) {
  const auto& row = IllustrationsBaseData.Get(id).orEmpty();
  const auto now = card(id);
  PropertyList before;
  if (now && raised) {
    // Lowers the raised field on a copy: for a card now at star 3, the attributes before are those
    // of star 2. The state must already hold the new step, or both sides would be one step behind.
    // Without a raised field, as for a card just won, the attributes before stay empty.
    CardEntry lower = *now;
    --(lower.*raised);
    before = attributesOf(lower);
  }
  return {
      .title = phrase(titleKey),
      .name = phrase(row.Name),
      .picture = "Textures/png/itemicon/" + row.Pic,
      .before = std::move(before),
      .after = now ? attributesOf(*now) : PropertyList{}};
}

void updateCard(const msg::Card& news) {
  CardEntry* known = card(news.m_id);
  if (!known) return;
  // Any news of a card means that the player has it, so this is where a card becomes active.
  known->isActive = true;
  known->star = news.m_star;
  known->qualityLevel = news.m_quality_lv;
}
// Shows the notice wherever the player is by now.
void celebrate(const Screen<GrownNotice>& screen, GrownNotice grown) {
  // Must be alive while the screen opens, so it is declared first and lasts until the function
  // returns.
  const message::Anywhere isTheirs;
  screen.Open(std::move(grown));
}
void GS2U_CardSync(const msg::GS2U_CardSync& all) {
  for (const auto& news : all.m_cards) updateCard(news);
}
void GS2U_CardAdd(const msg::GS2U_CardAdd& news) {
  // Stored first, because the listeners of the event and the notice both read the state.
  updateCard(news.m_card);
  SFXManager::Play2DSound("*yangchengjihuo");
  emitChanged();
  celebrate(AlbumCardWonPanel, notice("Tujian_Won", news.m_card.m_id));
  eventHub::emit(PushItemManager::showFirst);
}
void GS2U_CardAddStarRet(const msg::GS2U_CardAddStarRet& reply) {
  if (!succeeded(reply.m_err_code, {}, "*yangchengshengxin")) return;
  // The answer names only the new star. The known quality level is put beside it, since
  // updateCard() writes both fields and would otherwise reset the quality.
  const auto now = cardOf(reply.m_card_id).orEmpty();
  updateCard({reply.m_card_id, reply.m_star, now.qualityLevel});
  celebrate(AlbumStarRaisedPanel, notice("Tujian_Starred", reply.m_card_id, &CardEntry::star));
  emitChanged();
  eventHub::emit(PushItemManager::showFirst);
}
void GS2U_CardAddQualityRet(const msg::GS2U_CardAddQualityRet& reply) {
  if (!succeeded(reply.m_err_code, {}, "*yangchengshengdajie")) return;
  // The reverse of the star's case: here the known star has to be carried over.
  const auto now = cardOf(reply.m_card_id).orEmpty();
  updateCard({reply.m_card_id, now.star, reply.m_quality_lv});
  celebrate(AlbumQualityRaisedPanel, notice("Tujian_Bettered", reply.m_card_id, &CardEntry::qualityLevel));
  emitChanged();
}

PropertyList withRows(PropertyList sum, const List<List<int64_t>>& pairs) {
  // Takes the sum by value and hands it back, so that calls can be nested to add several tables'
  // rows in one expression.
  sum.addRows(pairs);
  return sum;
}
const IllustrationsJiBanRow& row(const Bond& bond) {
  // A step that the table doesn't have gives an empty row, which adds no attributes.
  return IllustrationsJiBanData.Get(key(bond.id, bond.level)).orEmpty();
}

void GS2U_CardFetterUpdate(const msg::GS2U_CardFetterUpdate& all) {
  // Only the bonds named in the message are overwritten; the others keep their level.
  for (const auto& bond : all.m_cfs) state->bonds[bond.m_f_id] = bond.m_f_lv;
  emitChanged();
}
void GS2U_CardFetterActiveRet(const msg::GS2U_CardFetterActiveRet& reply) {
  if (!succeeded(reply.m_err_code, "TujianNewDesc46", "*jibanjihuo")) return;
  state->bonds[reply.m_f_id] = reply.m_f_lv;
  eventHub::emit(bondsChanged);
  // Both sides come from the table and not from the state: a bond raised to level 1 shows the row
  // of level 0 before and that of level 1 after.
  celebrate(
      AlbumBondRaisedPanel, {.title = phrase("Tujian_Bound"),
                             .name = phrase("Tujian_Bond", reply.m_f_id, reply.m_f_lv),
                             .before = withRows({}, row({reply.m_f_id, reply.m_f_lv - 1}).AttrAdd),
                             .after = withRows({}, row({reply.m_f_id, reply.m_f_lv}).AttrAdd)});
}

const Handlers handlers{GS2U_CardSync,          GS2U_CardAddStarRet,
                        GS2U_CardFetterUpdate,  GS2U_CardFetterActiveRet,
                        GS2U_CardAddQualityRet, GS2U_CardAdd};

// Of the items put into this bag, only those of detailed type 2 are offered to the player.
const OwnsBags pieces{{.bags = {bag}, .put = [](int64_t, const BagItemRecord& item, BagOwner::Cause) {
                         constexpr int64_t ofCards = 2;
                         if (ScriptCallHost::GetItemDetailedType(item.m_cfg_id) == ofCards)
                           PushItemManager::offerSoon(item);
                       }}};

void openScreen(int64_t type, Callback<> back) { openHelpBattle(cardsTab, std::move(back), type); }
const FeatureTab tab{
    helpBattlePanel,
    cardsTab,
    {.name = "Tujian_Cards",
     .show = [](int64_t type, int64_t) { AlbumPanel.Open(type); },
     .hide = [] { AlbumPanel.Close(); },
     .shows = isOpen,
     .redPoint =
         [] {
           // The chain stops at the first thing that can be done, so the later searches run only
           // when the earlier ones found nothing.
           return canActivateAnyCard() || canRaiseAnyStar() || canRaiseAnyQuality() || canActivateAnyBond();
         }}};
const MainMenuEntry entry{{.name = "TujianBtn", .buttons = [] {
                             List<MainMenuEntry::Button> buttons;
                             const auto function = OpenactionData.Get(gate.functionId);
                             const int64_t tab = helpBattlePanel.firstOpen();
                             // Without an open tab, or before the feature's day has come, the list
                             // stays empty and the menu gets no button. The press keeps the tab
                             // found here and opens that one.
                             if (tab && GuideManager::dayHasComeOrWaits(gate.functionId))
                               buttons.push_back(
                                   {.text = function.orEmpty().Name,
                                    .icon = function.orEmpty().photo,
                                    .red = isRed(),
                                    .press = [tab] { openHelpBattle(tab); }});
                             return buttons;
                           }}};
const Growable kind{
    {.number = WhatGrows::Card, .items = {{.type = ItemType::cardPiece}}, .rarity = [](int64_t itemId) {
       // The first use parameter of a piece is taken as the id of its card. If the table has no
       // such card, there is no rarity.
       auto row = IllustrationsBaseData.Get(ScriptCallHost::GetItemUseParam1(itemId));
       return row ? std::optional(row->RareType) : std::nullopt;
     }}};
// Costs are paid from the bags, so a change of items can alter what may be activated or raised.
const EventHandler items{ItemBags::itemsChanged, emitChanged};
const EventHandler levels{PlayerInfo::levelChanged, emitChanged};  // cards need a level of the player

}  // namespace

LookupResult<CardEntry> cardOf(int64_t id) { return card(id); }
int64_t piecesHeld(int64_t itemId) { return ItemBags::countOf(itemId, bag); }

List<int64_t> cardTypes() {
  // The table has a row for each place, so types repeat. The set drops the repeats and puts the
  // types in rising order.
  std::set<int64_t> types;
  for (const auto& row : IllustrationsTypeData.rows()) types.insert(row.ID);
  List<int64_t> all;
  for (int64_t type : types) all.push_back(type);
  return all;
}
List<CardEntry> cardsOf(int64_t type) {
  // Here a card shows only once the player has it or a piece of it, except those of Order 1.
  const bool hidesUnknown = type == 4 || type == 5;
  List<CardEntry> shown;
  for (const CardEntry& card : cards())
    if (card.type == type && (!hidesUnknown || card.isActive || piecesHeld(card.id) > 0 ||
                              IllustrationsBaseData.Get(card.id).orEmpty().Order == 1))
      shown.push_back(card);
  // Orders by line, then by place in the line. The sort is stable, so cards with equal places stay
  // in the order of their table.
  std::ranges::stable_sort(
      shown, {}, [](const CardEntry& card) { return std::pair(card.line, card.placeInLine); });
  return shown;
}

List<List<CardEntry>> linesOf(int64_t type) {
  // Twelve cards of type 4 give lines of 5, 5 and 2, whatever line the table names. For types
  // without a fixed width a new line begins where the card's line changes, which works only
  // because cardsOf() has sorted by it.
  const int64_t width = type == 4 ? 5 : type == 5 ? 4 : 0;  // cards in a line; 0: the table has the lines
  List<List<CardEntry>> lines;
  for (const CardEntry& card : cardsOf(type)) {
    const bool goesOn =
        !lines.empty() && (width ? lines.back().size() < width : lines.back()[0].line == card.line);
    if (!goesOn) lines.push_back({});
    lines.back().push_back(card);
  }
  return lines;
}

// ---- the next step of a card ----

static int64_t levelFor(const CardEntry& card) {
  return IllustrationsBaseData.Get(card.id).orEmpty().PlayerLv;
}
Raise nextActivation(const CardEntry& card) {
  const int64_t level = levelFor(card);
  // Activation is paid by the row of the star the card has now, whereas nextStar() reads the row
  // one star higher.
  const auto row = IllustrationsStrData.Get(key(card.id, card.star));
  Raise next{.most = 1, .allowed = row && PlayerInfo::myLevel() >= level};
  if (!next.allowed) next.why = phrase("Tujian_Level", level);
  next.costs = allCosts(row.orEmpty().NeedItem, bag);
  return next;
}
Raise nextStar(const CardEntry& card) {
  Raise next{
      .level = card.star,
      .most = IllustrationsStrData.Get(key(card.id, card.star)).orEmpty().StarMax,
      .allowed = true};
  // A full card returns before the next row is looked up, without costs. Below the limit, star 2
  // takes its costs from the row of star 3; if that row is missing, the step isn't allowed.
  if (next.isFull()) return next;
  const auto row = IllustrationsStrData.Get(key(card.id, card.star + 1));
  next.allowed = bool(row);
  next.costs = allCosts(row.orEmpty().NeedItem, bag);
  return next;
}
Raise nextQuality(const CardEntry& card) {
  // Unlike with stars, the price of the next level stands in the row of the present one: raising
  // level 4 to 5 costs what row 4 names.
  const auto& row = IllustrationsQualityData.Get(key(card.id, card.qualityLevel)).orEmpty();
  Raise next{.level = card.qualityLevel, .most = row.QualityMax, .allowed = true};
  if (!next.isFull()) next.costs = allCosts(row.NeedItem, bag);
  return next;
}
bool canActivate(const CardEntry& card) {
  // nextActivation() tests the level as well. Testing it here first spares gathering the costs of
  // cards that are still out of reach.
  return PlayerInfo::myLevel() >= levelFor(card) && nextActivation(card).can();
}
bool canGrow(const CardEntry& card) {
  return card.isActive ? canRaiseStar(card) || canRaiseQuality(card) : canActivate(card);
}

LookupResult<CardEntry> firstToActivate() {
  return firstCard([](const CardEntry& card) { return !card.isActive && canActivate(card); });
}
LookupResult<CardEntry> firstForStar() {
  return firstCard([](const CardEntry& card) { return card.isActive && canRaiseStar(card); });
}
LookupResult<CardEntry> firstForQuality() {
  return firstCard([](const CardEntry& card) { return card.isActive && canRaiseQuality(card); });
}
bool canActivateAnyCard() { return bool(firstToActivate()); }
bool canRaiseAnyStar() { return bool(firstForStar()); }
bool canRaiseAnyQuality() { return bool(firstForQuality()); }

// ---- bonds ----

bool canActivateBond(const Bond& bond) {
  const auto next = IllustrationsJiBanData.Get(key(bond.id, bond.level + 1));
  // Group, NeedStar and NeedQualityLv belong together by index. A row with fewer needs than
  // members is turned down here, so the loop below can't read past the end of either list. A bond
  // without a next level has no row and can't be activated.
  if (!next || std::min(next->NeedStar.size(), next->NeedQualityLv.size()) < next->Group.size()) return false;
  for (int64_t i = 0; i < next->Group.size(); ++i) {
    const auto member = cardOf(next->Group[i]);
    // A single member that is unknown, not active, or below either need is enough to refuse the
    // bond.
    if (!member || !member->isActive || member->qualityLevel < next->NeedQualityLv[i] ||
        member->star < next->NeedStar[i])
      return false;
  }
  return true;
}
// The ids of bonds begin at 1 and have no gap.
List<Bond> allBonds() {
  // Bonds that can be activated come first, and within both groups the ids rise: if only bond 3 of
  // four is ready, the order is 3, 1, 2, 4.
  List<Bond> ready, others;
  for (int64_t id = 1; IllustrationsJiBanData.Get(key(id, 1)); ++id) {
    // A bond the server hasn't named yet counts as level 0, so its next step is level 1.
    auto known = lookUp(state->bonds, id);
    const Bond bond{id, known ? *known : 0};
    (canActivateBond(bond) ? ready : others).push_back(bond);
  }
  for (const Bond& bond : others) ready.push_back(bond);
  return ready;
}
bool canActivateAnyBond() {
  const auto bonds = allBonds();
  // Looking at the first bond is enough, since allBonds() puts the ready ones in front. If that
  // order changes, this check must change with it.
  return !bonds.empty() && canActivateBond(bonds[0]);
}

// ---- attributes and scores ----

PropertyList attributesOf(const CardEntry& card) {
  // The attributes of a card are those of its star and those of its quality level together; a row
  // that is missing adds nothing.
  return withRows(
      withRows({}, IllustrationsStrData.Get(key(card.id, card.star)).orEmpty().Attribute),
      IllustrationsQualityData.Get(key(card.id, card.qualityLevel)).orEmpty().Attribute);
}
PropertyList allAttributes() {
  PropertyList sum;
  for (const CardEntry& card : cards())
    if (card.isActive) sum.add(attributesOf(card));
  // withRows() takes its sum by value, so the sum is moved in and assigned back, which avoids
  // copying it for each bond.
  for (const auto& [id, level] : state->bonds) sum = withRows(std::move(sum), row({id, level}).AttrAdd);
  return sum;
}
int64_t totalScore() {
  // Only the star counts towards this score; the quality levels are summed separately by
  // totalQuality().
  int64_t sum = 0;
  for (const CardEntry& card : cards())
    if (card.isActive) sum += IllustrationsStrData.Get(key(card.id, card.star)).orEmpty().Evaluate;
  return sum;
}
int64_t totalQuality() {
  int64_t sum = 0;
  for (const CardEntry& card : cards())
    if (card.isActive) sum = math::sum(sum, card.qualityLevel);
  return sum;
}

// ---- texts ----

CardQuality qualityOf(const CardEntry& card) {
  const auto& row = IllustrationsQualityData.Get(key(card.id, card.qualityLevel)).orEmpty();
  return {row.Character, row.Level};
}
std::string inColour(int64_t quality, std::string_view text) {
  // The quality is the index: 0 is white, 1 blue, 6 violet. Outside this range the result is
  // empty, so the text itself is lost and not just its colour.
  static constexpr Markup::Colour colours[] = {Markup::inWhite,  Markup::inBlue, Markup::inPurple,
                                               Markup::inOrange, Markup::inRed,  Markup::inPink,
                                               Markup::inViolet};
  return quality < 0 || quality >= std::ssize(colours) ? std::string() : colours[quality](text);
}
std::string qualityText(CardQuality quality) {
  // Quality 2 at level 3 takes the text TujianNewDesc57 and adds "+3".
  return inColour(
      quality.quality, str(phrase(str("TujianNewDesc", 55 + quality.quality)), "+", quality.level));
}
std::string shortQualityText(int64_t level) {
  // The 19 levels fall into qualities 0 to 6. Level 1 is quality 0, step 1; levels 2 to 4 are
  // quality 1, steps 1 to 3; level 19 is quality 6, step 3. Any other level gives an empty text.
  if (level < 1 || level > 19) return {};
  // The first quality has one step, each further one three.
  const int64_t quality = (level + 1) / 3, step = level == 1 ? 1 : (level - 2) % 3 + 1;
  return phrase("{0}{1}", phrase(str("TujianNewDesc", 48 + quality)), step);
}
std::string nextStepText(int64_t cardId) {
  const auto known = cardOf(cardId);
  if (!known) {
    printError(str("没有对应的图鉴 id == ", cardId));
    return {};
  }
  // An active card is asked for its next star, any other for its activation. Quality plays no part
  // in this text.
  const Raise next = known->isActive ? nextStar(*known) : nextActivation(*known);
  if (next.isFull() || next.costs.empty()) return {};
  // Only the first cost is shown. With 3 pieces of 5 the counts read "(3/5)" without colour; with
  // 5 of 5 they turn green.
  const int64_t held = next.costs[0].held(), needs = next.costs[0].count;
  const auto counts = str("(", held, "/", needs, ")");
  const auto shown = held < needs ? counts : Markup::inGreen(counts);
  if (known->isActive) return phrase("升{0}星需", known->star + 1) + shown;
  const int64_t level = IllustrationsBaseData.Get(cardId).orEmpty().PlayerLv;
  // Too low a level goes before the pieces: the level is shown in red, and the counts stay without
  // colour even if there are enough.
  if (PlayerInfo::myLevel() < level) return Markup::inRed(phrase("{0}级可激活", level)) + counts;
  return phrase("激活需") + shown;
}

// ---- the help-battle screen ----

bool isRed() { return helpBattlePanel.hasRedPoint(); }

void openRaising(int64_t kind, Callback<> back) {
  // Stays null if there is nothing to raise or the kind is neither star nor quality. The cards tab
  // then opens at type 1; otherwise it opens at the type of the card found, whose own screen has
  // been opened just before.
  LookupResult<CardEntry> card = nullptr;
  if (kind == CardVisit::star || kind == CardVisit::quality) {
    card = kind == CardVisit::star ? firstForStar() : firstForQuality();
    if (card) AlbumCardPanel.Open({CardVisit::Kind(kind), card->id});
    else say(kind == CardVisit::star ? "TujianNewDesc42" : "TujianNewDesc43");
  }
  openHelpBattle(cardsTab, std::move(back), card ? card->type : 1);
}

const SynthesisManager::MaterialStock stock{{.kind = SynthesisManager::Material::card, .held = piecesHeld}};
bool collectsEquipment() { return helpBattlePanel.tab(equipmentTab) != nullptr; }
const JumpTarget jumps[]{
    {{gate.functionId},
     [](const JumpRequest& to) {
       // cards is 0, and bonds is one more than CardVisit::quality. A change to the numbers of
       // CardVisit therefore also moves the value of p1 that leads to the bonds.
       enum Place : int64_t { cards, star = CardVisit::star, quality = CardVisit::quality, bonds };
       if (to.p1 == cards || to.p1 == bonds) openHelpBattle(cardsTab, to.back);
       else if (to.p1 == star || to.p1 == quality) openRaising(to.p1, to.back);
       else to.refuse();
       // The way back has already gone to the cards tab, which is opened before the bonds.
       if (to.p1 == bonds) openBonds();
     },
     isOpen},
    {{551}, [](const JumpRequest& to) { openHelpBattle(equipmentTab, to.back); }, collectsEquipment},
    {{552},
     [](const JumpRequest& to) { openHelpBattle(equipmentTab, to.back, 0, 2); },
     collectsEquipment},  // 2: the page where equipment is renewed
};

// Each cause pairs its number with one of the four checks that also light the red point of the
// tab, so hint and red point agree.
const StrengthHint hint{
    {.group = 8,
     .functionId = gate.functionId,
     .causes = {
         {25, canRaiseAnyStar},
         {26, canActivateAnyBond},
         {27, canRaiseAnyQuality},
         {50, canActivateAnyCard}}}};

const PushedKind raising{
    {.type = PushedKind::PushType::Card,
     .itemTypes = {ItemType::cardPiece},
     .isUseful =
         [](const PushedKind::Item& item) {
           // While the feature is closed, or if the item belongs to no card, the pointer is null
           // and the item isn't useful. The item's own id serves as the card's id here, just as
           // cardsOf() counts pieces by the id of the card.
           auto card = isOpen() ? cardOf(item.m_cfg_id) : nullptr;
           return card && (card->isActive ? canRaiseStar(*card) : canActivate(*card));
         },
     .use = [](const PushedKind::Push&) { UIJumpManager::jumpToFunction(gate.functionId); }}};

}  // namespace AlbumManager

namespace TujianManager = AlbumManager;  // its name outside the layer
// The quoted names are those by which the functions are known outside. A function may be renamed
// here as long as its quoted name stays.
MODULE(
    "manager/TujianManager", TujianManager, knownAs("OpenMainPanel", openScreen),
    knownAs("OpenHelpBattlePanel", openHelpBattle), knownAs("OpenUpStarOrQualityPanel", openRaising),
    knownAs("OpenJibanPanel", openBonds), knownAs("IsDisplay", isOpen),
    knownAs("AnyCanUpStar", canRaiseAnyStar), knownAs("AnyCanActiveJiban", canActivateAnyBond),
    knownAs("AnyCanUpQuality", canRaiseAnyQuality), knownAs("AnyCanTujianActive", canActivateAnyCard),
    knownAs("GetActiveAndStarEvaluate", totalScore), knownAs("GetCharacterEvaluate", totalQuality))

}  // namespace layer
