#pragma once
#include "config/Chains.h"
#include "core/Function.h"
#include "screens/Screen.h"
#include "shared/cells/ItemCellData.h"

namespace layer {

// A list from which the player picks one thing, such as an artifact or a talisman.
struct Pick {
  struct Row {
    ItemCellData cell;
    List<std::string> facts = {};
  };
  Function<List<Row>()> rows = {};  // called each time the list is drawn
  Callback<int64_t> chosen = {};    // called with the cell's m_id, or 0 if the list closes without a choice
};
inline const Screen<Pick> ArtifactPickPanel{
    .path = "ui/ArtifactPanel/ArtifactFilterPanel", .chain = Chains::artifactScreens, .layer = 1};
inline const Screen<Pick> WearableArtifactPickPanel{
    .path = "ui/ItemFilterPanel/TeamChangeEquipFilterPanel",
    .name = "ItemFilterPanel",
    .chain = Chains::artifactPickScreens,
    .layer = 2};  // in front of the artifacts
inline const Screen<Pick> TalismanPickPanel{
    .path = "ui/TreasurePanel/TreasureFilterPanel", .chain = 2000, .layer = 2, .later = true};

}  // namespace layer
