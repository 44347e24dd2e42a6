/*
 * Ties the dungeon entry, inspire and experience functions together as one module named
 * manager/FBProg.
 */
#include "manager/FBProg.h"

#include "core/Module.h"
#include "manager/FBProg/battle.h"

MODULE("manager/FBProg", FBProg, MainLine_Fast, OnInspireBack, OnInspireBuyBack, OneKeyInspireBack,
       RecvUseExpWater, KillMonsterBack, KillMonsterExpAddBack, OnTotalExpChange, OpenInspirePanel,
       OpenInspirePanel_LocalMode, OpenAssistInspirePanel, MainLineStartPanelAddVIP)
