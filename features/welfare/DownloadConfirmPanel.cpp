/*
 * Shows how far the background download has come and lets the player continue or stop it. The text
 * is built anew from the host's figures while the screen is open, and a second text takes its
 * place when there is nothing to report. Both buttons close the screen before they act on the
 * download.
 */
#include "core/textAndNumbers.h"
#include "features/welfare/downloads.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"

namespace layer {

using namespace ScriptCallHost;

namespace {

// Asks whether the download in the background shall go on. The host opens this screen.
class ConfirmPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"ComUI_Dialog_03", press(&ConfirmPanel::Close)},
        {"ComUI_Dialog_03/bgBox/title", label("AutoExport1587")},
        {"ComUI_Dialog_03/bgBox/btnSite/Cancel", quits(&ConfirmPanel::cancel)},
        {"ComUI_Dialog_03/bgBox/btnSite/Cancel/Text", label("AutoExport1588")},
        {"ComUI_Dialog_03/bgBox/btnSite/Sure", press(&ConfirmPanel::sure)},
        {"ComUI_Dialog_03/bgBox/btnSite/Sure/Text", label("AutoExport1589")},
        {"ComUI_Dialog_03/bgBox/Tips", label("AutoExport1590")},
        {"ComUI_Dialog_03/bgBox/PanelSite/Content", live(says(&ConfirmPanel::content))},
        {"ComUI_Dialog_03/bgBox/PanelSite/Content_None",
         live(says([this] { return content().empty() ? phrase("AutoExport1591") : std::string(); }))},
    };
  }

  std::string content() const {  // empty when there is nothing to load
    const std::string size = downloads::inMegabytes(GetDownloadedSize(), 1),
                      total = downloads::inMegabytes(GetTotalBaseResSize(), 1);
    // A paused download is judged by its total size alone: under one megabyte counts as nothing to
    // load. The speed is left out of this text.
    if (IsDownloadPaused())
      return GetTotalBaseResSize() < downloads::megabyte ? std::string()
                                                         : phrase("AutoExport1586", size, total);
    if (!HasDownloadFileData()) return {};
    // A negative speed is shown as 0.
    return phrase("AutoExport1585", size, total, std::max<int64_t>(GetDownloadAssetsSpeed(), 0));
  }
  void cancel() {
    Close();
    // Cancelling pauses the download only on 4G. On another connection it does the same as sure,
    // so the download goes on.
    if (Is4G()) PauseDownloadAssets();
    else sure();
  }
  void sure() {
    Close();
    // A download that is already running is left as it is.
    if (IsDownloadPaused()) ResumeDownloadAssets();
  }
};

}  // namespace

SCREEN(downloads::DownloadConfirmPanel, ConfirmPanel)

}  // namespace layer
