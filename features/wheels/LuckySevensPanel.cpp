/*
 * Draws the ten cards and the rewards for sevens, and sends the player's draws, resets and claims.
 * It passes through two phases: while isFresh holds, the prizes and the shuffle button show;
 * afterwards the cards take their place. Nothing is changed here when a request is sent: the
 * answer updates the player's record, and PromotionCenterManager::changed redraws the panel. Only
 * the shuffle and the end of the activity are noticed without the server, and redraw by
 * themselves.
 */
#include "core/lookUp.h"
#include "features/promotions/ActivityPage.h"
#include "features/wheels/LuckySevensManager.h"
#include "host/Texts.h"
#include "schema/LuckySevensManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/DayMarks.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace LuckySevensManager;
using PromotionCenterManager::activity, PromotionCenterManager::player;
using ScriptCallHost::phrase;

namespace {

// The cards, and below them the rewards for sevens.
class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Name", says([this] { return record().m_teamName; })},
        {"Rules", says([this] { return record().m_describe; })},
        {"Over", label("PromotionPage_Over"), showsWhile([this] { return isOver_; })},
        {"Recharged", says([this] { return phrase("Cards777_Recharged", player(id_).m_recharge); })},
        {"Sevens", says([this] { return phrase("Cards777_Sevens", sevenCount(id_)); })},
        {"Btn_Shuffle", label("Cards777_Shuffle"), redPoint([this] { return isFresh(); }),
         showsWhile([this] { return isFresh(); }), press([this] {
           setShuffled(id_, true);
           // setShuffled just writes a preference and sends no news, so the panel must redraw
           // itself.
           redraw();
         })},
        {"Prizes", showsWhile([this] { return isFresh(); }), itemCells([this] { return prizes(); })},
        {"Cards", showsWhile([this] { return !isFresh(); }), rows([] { return cards; }, &Panel::drawCard)},
        {"Btn_Reset", says([this] { return phrase("Cards777_Reset", mine().m_free_reset_times); }),
         enabledWhile(&Panel::mayReset), press(&Panel::reset)},
        {"Awards", copies(
                       "Award", [this] { return entries(true); }, &Panel::drawReward)},
    };
  }
  void enable() override {
    // Before the first Show the id is 0, and there is no activity to mark.
    if (id_) markLookedAt();
    redrawsOn(PromotionCenterManager::changed);
  }
  void markLookedAt() { ServerValueManager::markToday(dayMark(id_)); }  // no news for the rest of the day
  void lookAgain() override {
    // Redraws only when the activity has ended or started since the last look, not at each call.
    const bool wasOver = std::exchange(isOver_, !isRunning(id_));
    if (isOver_ != wasOver) redraw();
  }

  // With no card drawn there is nothing to put back, so a free reset can't be spent on it.
  bool mayReset() const { return !isOver_ && mine().m_free_reset_times > 0 && !drawnCards(id_).empty(); }
  void reset() {
    // Keeps its own copy of the id, since the player may answer the question later. The question
    // is asked only if a reward could still be claimed, as a reset would lose it.
    auto reset = [id = id_] { send(msg::U2GS_Card777ResetReq{id}); };
    if (std::ranges::any_of(entries(true), [this](const auto& reward) { return isReached(reward); }))
      CommonNotice::askToConfirm(phrase("Cards777_Loses"), reset);
    else reset();
  }
  bool isTaken(const msg::ActivityEntry& reward) const {
    return contains(mine().m_award_spec_list, reward.m_id);
  }
  static int64_t sevensNeeded(const msg::ActivityEntry& reward) {
    // Relies on a condition being there, so it may be given only entries from entries(true).
    return reward.m_condition_list[0].m_targetNum;
  }
  // A reward for 3 sevens is reached at 3 or more, until it is taken or the activity ends.
  bool isReached(const msg::ActivityEntry& reward) const {  // and can be claimed
    return !isOver_ && !isTaken(reward) && sevenCount(id_) >= sevensNeeded(reward);
  }

  const msg::ActivityBaseRecord& record() const { return activity(id_).orEmpty(); }
  const decltype(msg::ActivityPlayerRecord::m_player777)& mine() const { return player(id_).m_player777; }
  // One drawn card is enough to end this phase, even if this device knows of no shuffle.
  bool isFresh() const { return drawnCards(id_).empty() && !isShuffled(id_); }  // the prizes lie face up

  List<msg::ActivityEntry> entries(bool areRewards) const {
    List<msg::ActivityEntry> all;
    // The comparison picks either kind: with `areRewards` true, entries that have conditions pass;
    // with false, those without.
    for (const auto& entry : record().m_activityList)
      if (entry.m_condition_list.empty() != areRewards) all.push_back(entry);
    return all;
  }
  List<ItemCellData> prizes() const {
    List<ItemCellData> all;
    for (const auto& entry : entries(false))
      for (const ItemCellData& cell : cellsOf(entry)) all.push_back(cell);
    return all;
  }

  void drawCard(Node card, int64_t index) {
    // Rows count from 0, the server's places from 1, so the first row is place 1.
    const int64_t place = index + 1;
    const auto all = drawnCards(id_);
    const auto found = lookUp(all, place, &DrawnCard::place);
    // An entryId of 0 means a seven only on a drawn card, so whether it is drawn must be asked
    // first.
    const bool isDrawn = found, isSeven = isDrawn && !found->entryId;
    card.child("Text").setText(isSeven ? "7" : isDrawn ? "" : phrase("Cards777_Card", place));
    // Stays empty for a card face down, for a seven and for an entry the activity doesn't list;
    // the cell is then hidden.
    List<ItemCellData> prize;
    if (isDrawn && !isSeven)
      for (const auto& entry : record().m_activityList)
        if (entry.m_id == found->entryId) prize = cellsOf(entry);
    showItemCells(card.child("Prize"), prize, wayBack());
    card.child("Prize").setActive(!prize.empty());
    // Set on each redraw, so a card stops being pressable once the record shows it as drawn.
    card.setPressable(!isDrawn && !isOver_);
    card.onPress(whileHere([this, place] { send(msg::U2GS_Card777DrawReq{id_, place}); }));
  }

  void drawReward(Node row, const msg::ActivityEntry& reward) {
    row.child("Text").setText(phrase("Cards777_Award", sevensNeeded(reward)));
    showItemCells(row.child("Items"), cellsOf(reward), wayBack());
    const Node button = row.child("Btn_Take");
    button.setText(phrase(isTaken(reward) ? "Cards777_Taken" : "Cards777_Take"));
    button.setEnabled(isReached(reward));
    button.setRedPoint(isReached(reward));
    // Copies the reward's id, as `reward` belongs to a list made for this drawing and is gone when
    // the button is pressed.
    button.onPress(
        whileHere([this, index = reward.m_id] { send(msg::U2GS_GetCard777SpecAwardReq{id_, index}); }));
  }

  int64_t id_ = 0;
  bool isOver_ = false;

 public:
  void Show(const CardsVisit& visit) {
    id_ = visit.id;
    comesBackTo(visit.back);
    // Opening the panel counts as today's look, which quiets the first of the reasons in isRed.
    markLookedAt();
  }
};

}  // namespace

SCREEN(LuckySevensPanel, Panel)

}  // namespace layer
