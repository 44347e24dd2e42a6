#pragma once
#include <cstdint>

namespace layer {

// Resources of the game that load in the background. Sizes are in bytes.
namespace ScriptCallHost {

bool HasDownloadFileData();  // something remains to be loaded
bool IsDownloadPaused();
void PauseDownloadAssets();
void ResumeDownloadAssets();
int64_t GetTotalBaseResSize();
int64_t GetDownloadedSize();
int64_t GetDownloadAssetsSpeed();  // in KB a second; may be below 0
bool Is4G();                       // mobile data pays for it

}  // namespace ScriptCallHost

namespace DownLoadAssetHelper {

bool EnableDownloadAllAsset();  // not only what is needed next
void EnableDownloadAllAsset(bool all);
bool EnableAutoDownloadAsset();  // it begins by itself
void EnableAutoDownloadAsset(bool automatic);

}  // namespace DownLoadAssetHelper
}  // namespace layer
