/*
 * Leads the player from starting the full download to claiming its reward. stateNow derives one
 * state from the host's download figures and the server's value, and the controls show the buttons
 * that belong to it. Nothing stores this state, so a press changes the host's settings and
 * redraws. The claim goes to the server, and its reply closes the screen or redraws it.
 */
#include "schema/DownloadRewardPanel.h"
#include "config/columns.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "features/welfare/downloads.h"
#include "host/Pattern.h"
#include "host/Setup.h"
#include "host/Texts.h"
#include "host/UITouchRotate.h"
#include "screens/PanelScript.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/ServerValue.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace ScriptCallHost;

namespace {

constexpr ServerValue isTaken{valueOfPlayer, 18};

enum State { notStarted, paused, loading, claimable, done };
// The order of the checks decides. Without file data only the claim matters, whatever the flags
// say. The flag for downloading everything comes before the pause, so with the flag off the
// Download button shows even if the download is paused too.
State stateNow() {
  if (!HasDownloadFileData()) return isTaken() == 1 ? done : claimable;
  if (!DownLoadAssetHelper::EnableDownloadAllAsset()) return notStarted;
  if (IsDownloadPaused()) return paused;
  return GetDownloadedSize() < GetTotalBaseResSize() ? loading : done;
}
double ratio() {
  const auto total = double(GetTotalBaseResSize());
  // A total of 0 gives 0 instead of a division by zero, and the clamp keeps the bar within its
  // ends.
  return total > 0 ? std::clamp(double(GetDownloadedSize()) / total, 0., 1.) : 0;
}

// The reward for downloading all of the game, and the buttons for that. The host opens this screen.
class Panel final : public PanelScript {
  Controls controls() override {
    // Live conditions let the buttons change places by themselves when the download advances while
    // the screen is open.
    auto in = [this](State state) { return live(showsWhile([=] { return stateNow() == state; })); };
    // Shared by Download and Resume; Download has to set its flag first, because the redraw in
    // here asks for the state again.
    auto resumes = [this] {
      ResumeDownloadAssets();
      redraw();
    };
    return {
        {"Reward/Close", press(&Panel::Close)},
        {"Reward/Title", label("DownloadString020")},
        {"Reward/middle/Text", label("DownloadString001")},
        {"Reward/middle/money/Text", label("DownloadString012")},
        {"Reward/middle/Scroll/Grid", itemCells(rewards)},
        {"Reward/Pregross", live(showsWhile([] { return ratio() > 0 && stateNow() != done; })),
         live(at(ratio))},
        {"Reward/Pregross/Text", live(says([] { return str(math::floor(ratio() * 100), "%"); }))},
        {"Reward/DownloadInfo", in(loading)},
        {"Reward/DownloadInfo/Text", live(says([] {
           return str(
               "( ", downloads::inMegabytes(GetDownloadedSize(), 2), " M / ",
               downloads::inMegabytes(GetTotalBaseResSize(), 2), " M )   ", GetDownloadAssetsSpeed(),
               " KB/s");
         }))},
        {"Reward/Download", in(notStarted), press([resumes] {
           // Without this flag stateNow would still answer notStarted after the download has
           // resumed.
           DownLoadAssetHelper::EnableDownloadAllAsset(true);
           resumes();
         })},
        {"Reward/Download/Text", label("DownloadString002")},
        {"Reward/Resume", in(paused), press(resumes)},
        {"Reward/Resume/Text", label("DownloadString004")},
        {"Reward/Pause", in(loading), press([this] {
           DownLoadAssetHelper::EnableDownloadAllAsset(false);
           PauseDownloadAssets();
           redraw();
         })},
        {"Reward/Pause/Text", label("DownloadString005")},
        {"Reward/Auto", label("DownloadRewardPreview_Auto"),
         onWhile([] { return DownLoadAssetHelper::EnableAutoDownloadAsset(); }),
         toggles([](bool on) { DownLoadAssetHelper::EnableAutoDownloadAsset(on); })},
        {"Reward/Get", in(claimable), press([] { send(msg::U2GS_DownloadReward{}); })},
        {"Reward/Get/Text", label("AwardItem_Get")},
        {"Reward/Got", in(done)},
        {"Reward/Got/Text", label("AwardItem_Geted")},
    };
  }
  void awake() override { on(&Panel::GS2U_DownloadReward); }
  void enable() override { showModel(); }
  void disable() override {
    // Either sign is enough: the sizes match, or the host has no file data left, in which case the
    // sizes aren't needed. Together with a taken reward this tells the listeners that the matter
    // is finished.
    const bool isLoaded = ratio() >= 1 || !HasDownloadFileData();
    if (isLoaded && isTaken() == 1) eventHub::emit(downloads::rewardTaken);
  }

  static List<ItemCellData> rewards() {
    List<ItemCellData> items;
    for (const auto& row : GetGlobalSetupTextParam2("Downloadreward"))
      guarded([&] {
        const auto [kind, item, count] = columns<3>(row);
        // The second column may name a currency, so it is turned into an item id before the cell
        // gets it. The third is the count.
        items.push_back({.m_itemId = CurrencyType::asItem(item), .m_itemNum = count});
      });
    return items;
  }
  // The setup has the model's id, its size in percent, its place and its rotation (x, y and z each).
  void showModel() {
    const auto& setup = GetGlobalSetupTextParam2("DownloadRewardModel");
    if (setup.empty()) return;
    const auto& row = setup[0];
    auto vector = [&](int64_t first) {
      // Reads three columns in a row: vector(2) takes columns 2 to 4 for the place, vector(5)
      // takes 5 to 7 for the rotation.
      return Vector3{double(row[first]), double(row[first + 1]), double(row[first + 2])};
    };
    const Node root = child("ModelRoot");
    // The screen can be enabled more than once, and each time makes a new model. The one before
    // has to go first, or two would stand under the same root.
    if (model_) scene().releasePattern(model_);
    // The size is in percent, so 150 in the setup gives a scale of 1.5.
    model_ = scene().createPattern({.configId = row[0], .scale = double(row[1]) / 100}, root);
    if (!model_) return;
    model_.setPosition(vector(2));
    model_.setRotation(vector(5));
    turnByDragging(root, model_);
  }

  void GS2U_DownloadReward(const msg::GS2U_DownloadReward& reply) {
    // After a refusal the screen stays open, and the redraw brings the buttons in line with the
    // current state.
    if (refused(reply.m_errorCode)) return redraw();
    Close();
    eventHub::emit(downloads::rewardTaken);
  }

  // Kept between two calls of showModel so that the next one can release it.
  Node model_;
};

}  // namespace

SCREEN(downloads::DownloadRewardPanel, Panel)

}  // namespace layer
