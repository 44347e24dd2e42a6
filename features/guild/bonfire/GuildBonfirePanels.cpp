/*
 * Three screens around the guild's fire: one to take a seat and follow the gain, one that ends a
 * full sitting, one to pick a treat. They ask GuildBonfire for their figures while drawing and
 * hand seats and treats back to it; the panels themselves keep just the last rate and the chosen
 * treat. The fire's screen closes before it opens the treats, and leaving the treats opens it
 * again.
 */
#include "core/timeText.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/guild/bonfire/GuildBonfire.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/notices/say.h"

namespace layer {

using namespace GuildBonfire;
using ScriptCallHost::GetNumberString, ScriptCallHost::phrase;

namespace {

// At the fire: lets the player choose a seat, and tells what sitting there brings.
class HarvestPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&HarvestPanel::Close)},
        {"Title", label("BanquetRewardInfo_Bonfire")},
        {"Hours", says([] { return phrase("GuildStationPanel_Fire", hoursText()); })},
        {"Level", says([] { return phrase("GuildBonfireHarvist_Level", fireLevel(), expOfLevel()); })},
        {"Btn_Treat", label("GuildTreat_Title"), press([this] {
           Close();  // this screen would cover the treats
           GuildTreatPanel.Open();
         })},

        {"Sits", showsWhile(isSeated)},
        {"Sits/Beside", says([] { return phrase("GuildBonfireHarvist_Beside", seatmateName()); }),
         showsWhile([] { return !seatmateName().empty(); })},
        {"Sits/Gained", says([] { return phrase("BanquetRewardInfo_Exp", GetNumberString(gainedExp())); })},
        {"Sits/Left", says([] {
           // secondsToGo() may fall below zero, so it is held at 0: with -2 the text shows no time
           // left instead of a negative one.
           return phrase(
               "GuildBonfireHarvist_Left",
               timer::minutesSeconds(double(std::max<int64_t>(secondsToGo(), 0))));
         })},
        {"Sits/Rate",
         says([this] { return phrase("GuildBonfireHarvist_Rate", rate_.percent, mostPercent()); })},
        {"Sits/Bonuses/Bonus", hidden()},
        {"Sits/Bonuses", copies(
                             "Sits/Bonuses/Bonus", [this] { return rate_.bonuses; }, drawBonus)},
        {"Sits/Btn_Rise", label("GuildBonfireHarvist_Rise"), press(standUp)},

        {"Stands", showsWhile([] { return !isSeated(); })},
        {"Stands/Btn_Sit", label("GuildBonfireHarvist_Sit"), press([] { sitDown(); })},
        {"Stands/Neighbours/Neighbour", hidden()},
        {"Stands/Neighbours", copies(
                                  "Stands/Neighbours/Neighbour", neighbours,
                                  [](Node row, const Neighbour& neighbour) {
                                    row.setText(phrase(
                                        "GuildBonfireHarvist_SitBeside", ChatManager::safe(neighbour.name)));
                                    // Captures the seat's number by value, since the row's
                                    // neighbour is just a reference that need not outlive the
                                    // drawing. Unlike the plain sit button, which leaves the seat
                                    // at 0 for any free one, this asks for the neighbour's own
                                    // seat.
                                    row.onPress([seat = neighbour.seat] { sitDown(seat); });
                                  })},
    };
  }
  // The direct call fills rate_ before any event arrives. News of gained experience only redraws,
  // with the rate last fetched; a change of seats fetches the rate again.
  void enable() override {
    on(changed, &HarvestPanel::updateRate);
    redrawsOn(gained);
    updateRate();
  }
  void secondUpdate() override { updateRate(); }  // treats end, and so does the fire
  // Keeps one answer for the whole drawing, so the percentage and the rows of bonuses belong
  // together. Calling speakOnce() every second does no harm: it greets once per start of the game,
  // and if another voice was speaking, a later second tries again.
  void updateRate() {
    speakOnce();
    rate_ = expRateAndShowsRoast();
    redraw();
  }
  // A shared seat has kind -2 and no end, so its text carries just the percentage. Treats, kinds 1
  // to 3, also tell when they end.
  static void drawBonus(Node row, const Bonus& bonus) {
    row.setText(
        bonus.kind == Bonus::shared
            ? phrase("GuildBonfireHarvist_Shared", bonus.percent)
            : phrase("GuildBonfireHarvist_Treated", bonus.percent, timer::timeToMinute(bonus.end)));
  }

  Rate rate_;
};

// The player has sat at the fire as long as one may.
class FinishPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("GuildBonfireFinish_Title")},
        {"Gained", says([] { return phrase("BanquetRewardInfo_Exp", GetNumberString(gainedExp())); })},
        {"Btn_Sure", label("SURE"), press([this] {
           // Confirming gives up the seat as well as closing the screen.
           standUp();
           Close();
         })},
    };
  }
};

// Lets the player choose something to roast for everybody. Then the fire's screen opens again.
class TreatPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&TreatPanel::Back)},
        {"Title", label("GuildTreat_Title")},
        {"Treats", rows(treats, &TreatPanel::draw)},
        {"Btn_Treat", label("GuildTreat_Treat"), greyWhile([this] { return !chosen_; }), press([this] {
           // 0 means nothing is chosen yet. The press then ends with a hint, so giveTreat() is
           // called with a kind from 1 to 3 only.
           if (!chosen_) return say("GuildTreat_Choose");
           giveTreat(chosen_);
           Back();
         })},
    };
  }
  // Sets where Back() leads. Both the quit button and a treat just given go through it, so either
  // way the player sees the fire's screen again.
  void enable() override {
    comesBackTo([] { GuildBonfireHarvestPanel.Open(); });
  }
  // Rows count from 0 but treats from 1: rows 0, 1 and 2 stand for kinds 1, 2 and 3. Without the
  // shift the first row would choose 0, which means no choice.
  void draw(Node row, int64_t index) {
    const int64_t kind = index + 1;
    row.child("Icon").setSprite(treatIcon(kind));
    row.child("Bonus").setText(phrase("GuildTreat_Bonus", treatBonus(kind)));
    row.child("Chosen").setActive(kind == chosen_);
    row.onPress(whileHere([=, this] {
      // Only the choice is stored here; the redraw runs through the rows again and moves the mark
      // from the old one to the new one.
      chosen_ = kind;
      redraw();
    }));
  }

  int64_t chosen_ = 0;
};

}  // namespace

SCREEN(GuildBonfire::GuildBonfireHarvestPanel, HarvestPanel)
SCREEN(GuildBonfire::GuildBonfireFinishPanel, FinishPanel)
SCREEN(GuildBonfire::GuildTreatPanel, TreatPanel)

}  // namespace layer
