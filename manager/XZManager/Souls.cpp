#include "manager/XZManager/Souls.h"

#include "core/ModuleState.h"

namespace XZManager {

const EquipLine soulLine{ConstellationEquipData, ConstellationAttriData};

namespace {
struct State {
  Pieces<msg::LinePiece> souls{29, 30, [](msg::LinePiece& piece) { soulLine.know(piece); }};
};
AccountState<State> state;
}  // namespace

const Pieces<msg::LinePiece>& souls() { return state->souls; }

}  // namespace XZManager
