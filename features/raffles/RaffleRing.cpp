/*
 * Moves the frame along the ring of prizes and marks what was drawn. show() turns the drawn prizes
 * into a run with one leg for each, or marks them at once if the player skips runs. update() then
 * drives everything by elapsed time: the copies that fly to the target, the lock of the buttons,
 * and either the run or the idle wandering of the frame. A run survives hiding the screen and goes
 * on when it shows again, but gone() ends it. Places count from 1, and 0 means that a prize isn't
 * in the ring.
 */
#include "features/raffles/RaffleRing.h"

#include "core/print.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "host/Tweens.h"
#include "screens/newDay.h"
#include "shared/screens/ItemCells.h"

namespace layer {
namespace {

// In seconds: how long the frame rests on a prize after a draw, and how long it stays at each
// place while it wanders idly.
constexpr double pauseAfter = 5, idleStep = 2;
constexpr std::string_view spinSound = "ui_zhuanpan_LHJ1";

// How many seconds a step takes. A run begins in the middle of the list and speeds up to its end. For the
// last steps it goes back through the whole list, and slows down.
constexpr double stepSecondsForOne[] = {0, 0.5, 0.5, 0.4, 0.3, 0.22, 0.15, 0.1, 0.07, 0.05},
                 stepSecondsForMany[] = {0, 0.42, 0.35, 0.25, 0.17, 0.1, 0.1, 0.05, 0.05, 0.03};
// The last index of both tables, which therefore need the same length. The first steps of a run
// use the entries from speedingUp to this one.
constexpr int64_t fastest = std::size(stepSecondsForOne) - 1, speedingUp = 5;

}  // namespace

List<int64_t> RaffleRing::legs(int64_t from, const List<int64_t>& prizes) {
  constexpr int64_t close = 5, twoRounds = 2 * places, threeRounds = 3 * places;
  List<int64_t> legs;
  for (const int64_t to : prizes) {
    const int64_t ahead = (to - from + places) % places;
    // A single prize gets two rounds plus the way to it: from 3 to 10 that is 28 + 7 = 35 steps.
    // If it lies fewer than 5 places further on in the numbering, a third round is added: from 3
    // to 5 makes 42 + 2 = 44.
    if (prizes.size() == 1)
      legs.push_back(ahead + (to >= from && to - from < close ? threeRounds : twoRounds));
    else if (legs.empty() || !ahead) legs.push_back(ahead + twoRounds);
    else legs.push_back(ahead);
    from = to;
  }
  return legs;
}

double RaffleRing::stepSeconds(int64_t leg, int64_t legs, int64_t steps, int64_t done) {
  const auto& table = legs == 1 ? stepSecondsForOne : stepSecondsForMany;
  const int64_t left = steps - done;
  // A run for one prize starts with 0.22 seconds for a step and reaches 0.05 at the fifth.
  if (leg == 0 && done < speedingUp) return table[done + speedingUp];
  // Read backwards by the steps that are left: for one prize, 9 left gives 0.05 seconds and the
  // very last step 0.5. A final leg shorter than that enters the table further down, so with 3
  // steps among several prizes it starts at 0.25.
  if (leg == legs - 1 && left <= fastest) return table[left];
  return table[fastest];
}

Controls RaffleRing::controls() {
  return {{"Places", Trait{.draw = [this](Node) { drawPrizes(); }}}};
}
void RaffleRing::drawPrizes() {
  const auto& ring = raffle_.ring();
  for (int64_t place = 1; place <= places; ++place) {
    List<ItemCellData> cell;
    bool isSpecial = false;
    // The server may send fewer prizes than there are places; the places left over are hidden. A
    // prize for another career keeps its place but shows no item, so the numbering of the ring
    // stays the same.
    if (place <= ring.size()) {
      const auto& prize = ring[place - 1];
      const auto item = prizeCell(
          prize.m_tp, prize.m_p1, std::max<int64_t>(prize.m_p2, 1), prize.m_bind, prize.m_chara, prize.m_star,
          prize.m_career);
      if (item.m_itemId) cell.push_back(item);
      isSpecial = prize.m_show_vfx == 1;
    }
    at(place).setActive(place <= ring.size());
    showItemCells(at(place).child("Pos"), cell);
    constexpr int64_t depth = 198;
    special_.keep(
        at(place).child("Pos"), isSpecial ? "Prefabs/VFX/UI/Fx_ui_migongxunlu_zhuanpankuang4" : "", depth,
        0.45);
  }
  frame_.setSiblingIndex(INT64_MAX);  // in front of a prize that stands there only now
}

void RaffleRing::enable() {
  // The run and its marks stay untouched, and only the sound, which disable() has stopped, needs
  // to start again. Without a run the ring begins afresh at place 1.
  if (run_) {  // it shows again, or a new day begins, and the run goes on
    if (sounds_ && !isNewDay()) loopSound();
    return;
  }
  pause_ = idle_ = 0;
  setCovered(false);
  frame_.setActive(true);
  moveTo(1);
}
void RaffleRing::disable() {
  // sounds_ stays true here on purpose of resuming: enable() reads it to know whether the loop was
  // still playing.
  if (sounds_) SFXManager::StopSound(spinSound);
  hits_.end();  // else they would all play again once the screen is back
}
void RaffleRing::gone() {  // also in the middle of a run
  run_.reset();
  sounds_ = false;
  locked_ = 0;
  // The copies are nodes of their own that moveFlying() would destroy in time. No update follows
  // for them here, so they are destroyed now, and the list is emptied along with it.
  for (const Flying& flying : std::exchange(flying_, {}))
    if (flying.copy) flying.copy.destroy();
  spin_.end();
  special_.end();
}

int64_t RaffleRing::placeOf(const msg::DrawnReward& prize) const {
  const auto& ring = raffle_.ring();
  // Prizes are matched by their index from the server, not by their position in the answer. A
  // match beyond the last place counts as not in the ring, since there is no node for it.
  const auto found = std::ranges::find(ring, prize.m_index, &msg::RouletteReward::m_index);
  const int64_t place = found == ring.end() ? 0 : found - ring.begin() + 1;
  return place <= places ? place : 0;
}
void RaffleRing::moveTo(int64_t place) {
  place_ = place;
  // The frame becomes a child of the place, which is why a copy of that place can contain it and
  // flyPrizeFrom() has to hide it there.
  frame_.setParent(at(place).child("Pos"));
}
void RaffleRing::setCovered(bool covered) {
  for (int64_t place = 1; place <= places; ++place) {
    at(place).child("NumImg").setActive(false);
    at(place).child("GetImg").setActive(false);
    at(place).child("Mask").setActive(covered);
  }
}

void RaffleRing::show(const List<msg::DrawnReward>& prizes) {
  List<msg::DrawnReward> shown;
  List<int64_t> to;
  for (const auto& prize : prizes)
    if (const int64_t place = placeOf(prize)) {
      // Both lists grow together, so entry n of one belongs to entry n of the other. The run
      // relies on this when it looks up the prize of a leg.
      shown.push_back(prize);
      to.push_back(place);
    }
  if (shown.empty()) return print("抽奖结果出错");
  const bool isAlone = shown.size() == 1;

  if (raffle_.skips()) {
    // Covering comes first, because mark() lifts the cover from the drawn places.
    setCovered(true);
    for (const auto& prize : shown) mark(prize, !isAlone);
    SFXManager::Play2DSound("Sounds/UI/ui_zhuanpan_LHJ2");
    // With one prize the frame jumps to it and rests there. With several it stays where it is and
    // goes on wandering.
    if (isAlone) {
      pause_ = pauseAfter;
      moveTo(to[0]);
    }
    locked_ = look_.lockedWhenSkipped;
  } else {
    setCovered(false);
    // The legs start from where the frame stands now, so it moves on without a jump.
    run_ = Run{shown, legs(place_, to)};
    spin_.play(look_.spins, child("Spin"));
    loopSound();
  }
  // Comes last, since the owner asks isLocked() while it redraws and must find the new state.
  turned_();
}

void RaffleRing::update(double dt) {
  moveFlying(dt);
  // Reports the end of the lock just once, in the update in which the time runs out.
  if (locked_ > 0 && (locked_ -= dt) <= 0) turned_();
  if (run_) return step(dt);
  if (pause_ > 0) {
    pause_ -= dt;
  } else if ((idle_ += dt) >= idleStep) {
    idle_ = 0;
    moveTo(place_ % places + 1);
  }
}

void RaffleRing::step(double dt) {
  const int64_t steps = run_->legs[run_->leg], left = steps - run_->done, legs = run_->legs.size();
  // The last step and the arrival fall into different updates, so the frame is on the prize before
  // the hit shows.
  if (!left) return arrive();
  const int64_t soundsUntil = legs == 1 ? 3 : 4;
  // True in several updates in a row, but endSound() acts only on the first of them.
  if (run_->leg == legs - 1 && left <= soundsUntil) endSound();
  // During the first 14 steps the frame covers each place it leaves. The first leg has at least 28
  // steps, so the whole ring is covered before the first prize is uncovered.
  if (run_->leg == 0 && run_->done < places) at(place_).child("Mask").setActive(true);
  if ((run_->time += dt) < stepSeconds(run_->leg, legs, steps, run_->done)) return;
  // Time left over isn't carried on, so an update moves the frame by one step at most. A slow
  // device gets a slower run, not one that skips places.
  run_->time = 0;
  ++run_->done;
  moveTo(place_ % places + 1);
}
void RaffleRing::arrive() {
  const msg::DrawnReward prize = run_->prizes[run_->leg];
  hits_.show(at(place_).child("Pos"), "Prefabs/VFX/UI/Fx_UI_jubaopen_zhongjiang", 0, 1.15);
  SFXManager::Play2DSound("Sounds/UI/ui_zhuanpan_LHJ2");
  mark(prize, run_->legs.size() > 1);
  // The next leg counts its steps from 0 again, starting where this one has stopped.
  run_->done = 0;
  if (++run_->leg < run_->legs.size()) return;
  // The run has to be gone before turned_() is called, or the buttons would be drawn as still
  // locked.
  run_.reset();
  idle_ = 0;
  pause_ = pauseAfter;
  spin_.end();
  turned_();
}

void RaffleRing::mark(const msg::DrawnReward& prize, bool counts) {
  const int64_t place = placeOf(prize);
  const Node node = at(place);
  if (counts && prize.m_times > 1) {
    node.child("NumImg").setText(ScriptCallHost::phrase(look_.times, prize.m_times));
    node.child("NumImg").setActive(true);
  }
  // The copy is made after the number is set and before the tick shows, so it takes along the
  // number but not this draw's tick.
  flyPrizeFrom(place);
  node.child("Mask").setActive(false);
  node.child("GetImg").setActive(true);
}

// A copy of the prize grows, and then flies to the target. These are its ages in seconds at the end of each.
constexpr double growsUntil = 1, fliesUntil = 2;

void RaffleRing::flyPrizeFrom(int64_t place) {
  constexpr auto isGrowing = [](const Flying& flying) { return flying.age < growsUntil; };
  constexpr int64_t most = 10;
  // Many prizes can be marked in the same moment when the run is skipped. Beyond ten growing
  // copies no more are made, and those prizes just get their marks.
  if (std::ranges::count_if(flying_, isGrowing) >= most) return;
  const Node copy = at(place).clone(child(str("Places/AnimRoot", place)), str("cloneItem", place));
  for (std::string_view stays : {"Mask", "Pos/SelectImg"})
    if (copy.hasChild(stays)) copy.child(stays).setActive(false);
  copy.setPosition({});  // AnimRoot stands where the prize does
  // The copy reaches its full size after half a second and stands still until its growing time of
  // one second is over.
  ScriptCallHost::ScaleTo(copy, 0.2, 1.3, 0.5);
  flying_.push_back({copy});
}
void RaffleRing::moveFlying(double dt) {
  for (Flying& flying : flying_) {
    const bool wasGrowing = flying.age < growsUntil;
    flying.age += dt;
    // True only in the update that crosses the limit, such as from 0.98 to 1.02, so the flight
    // starts once.
    if (wasGrowing && flying.age >= growsUntil) {
      ScriptCallHost::ScaleTo(flying.copy, 1.3, 0.3, fliesUntil - growsUntil);
      ScriptCallHost::FlyTo(flying.copy, root().parent().child(target_), fliesUntil - growsUntil);
    }
    if (flying.age >= fliesUntil) flying.copy.destroy();
  }
  // Uses the same condition as the destruction above, so no destroyed copy stays in the list for a
  // later update or for gone().
  std::erase_if(flying_, [](const Flying& flying) { return flying.age >= fliesUntil; });
}

void RaffleRing::loopSound() {
  // Noted even while the ring is hidden, so that enable() can start the loop once it shows.
  sounds_ = true;
  if (isShown()) SFXManager::Loop2DSound(str("Sounds/UI/", spinSound));
}
void RaffleRing::endSound() {
  // The flag is cleared as it is read, so the closing sound plays once for each run.
  if (!std::exchange(sounds_, false)) return;
  SFXManager::StopSound(spinSound);
  SFXManager::Play2DSound("Sounds/UI/ui_zhuanpan_LHJ1M");
}

}  // namespace layer
