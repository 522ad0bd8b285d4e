#include "world/EntityMyself.h"

// The own character plays by itself: it hunts, or does a quest.

void EntityMyself::SetAutoAttackReturnPos() { UNBUILT(); }
void EntityMyself::InitTargetSearch() { UNBUILT(); }

void EntityMyself::SetQuestArrow(bool active) { UNBUILT(); }
void EntityMyself::QuestArrow() { UNBUILT(); }

void EntityMyself::AutoPlay_Init() { UNBUILT(); }
void EntityMyself::AutoPlay_Proc() { UNBUILT(); }
void EntityMyself::AutoPlayReturn_Init() { UNBUILT(); }
void EntityMyself::AutoPlayReturn_Proc() { UNBUILT(); }
void EntityMyself::MainQuest_Init() { UNBUILT(); }
void EntityMyself::MainQuest_Proc() { UNBUILT(); }
void EntityMyself::MainQuest_Term() { UNBUILT(); }
void EntityMyself::SubQuest_Init() { UNBUILT(); }
void EntityMyself::SubQuest_Proc() { UNBUILT(); }
void EntityMyself::SubQuest_Term() { UNBUILT(); }
void EntityMyself::WeeklyQuest_Init() { UNBUILT(); }
void EntityMyself::WeeklyQuest_Proc() { UNBUILT(); }
void EntityMyself::WeeklyQuest_Term() { UNBUILT(); }
