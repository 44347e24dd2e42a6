#pragma once
#include <cstdint>

namespace layer {

// Files of the game that are downloaded in the background. Sizes are in bytes. The host opens the screens for
// that (host/calls.md).
namespace ScriptCallHost {

bool HasDownloadFileData();  // some are still missing
bool IsDownloadPaused();
void PauseDownloadAssets();
void ResumeDownloadAssets();
int64_t GetTotalBaseResSize();
int64_t GetDownloadedSize();
int64_t GetDownloadAssetsSpeed();  // in KB a second; may be below 0
bool Is4G();                       // the device uses mobile data

}  // namespace ScriptCallHost

namespace DownLoadAssetHelper {

bool EnableDownloadAllAsset();  // whether all are downloaded, or only those that are needed next
void EnableDownloadAllAsset(bool all);
bool EnableAutoDownloadAsset();  // whether the download begins by itself
void EnableAutoDownloadAsset(bool automatic);

}  // namespace DownLoadAssetHelper
}  // namespace layer
