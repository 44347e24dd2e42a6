/*
 * Answers the game's questions about downloads from one shared record, which downloads() hands out
 * to be filled in. Nothing is loaded here: pausing and resuming only change a flag, and the sizes
 * stay as they were set.
 */
#include "headless/Downloads.h"

#include "core/ModuleState.h"

namespace layer {

using headless::downloads;

static ModuleState<headless::Downloads> state;
headless::Downloads& headless::downloads() { return *state; }

namespace ScriptCallHost {

bool HasDownloadFileData() { return downloads().remains; }
bool IsDownloadPaused() { return downloads().paused; }
void PauseDownloadAssets() { downloads().paused = true; }
void ResumeDownloadAssets() { downloads().paused = false; }
int64_t GetTotalBaseResSize() { return downloads().total; }
int64_t GetDownloadedSize() { return downloads().size; }
// The speed that was set is kept during a pause, and counts again after resuming.
int64_t GetDownloadAssetsSpeed() { return downloads().paused ? 0 : downloads().speed; }
bool Is4G() { return downloads().mobileData; }

}  // namespace ScriptCallHost

bool DownLoadAssetHelper::EnableDownloadAllAsset() { return downloads().all; }
void DownLoadAssetHelper::EnableDownloadAllAsset(bool all) { downloads().all = all; }
bool DownLoadAssetHelper::EnableAutoDownloadAsset() { return downloads().automatic; }
void DownLoadAssetHelper::EnableAutoDownloadAsset(bool automatic) { downloads().automatic = automatic; }

}  // namespace layer
