#pragma once

#include "engine/Task.h"
#include "ui/Interruptions.h"
#include "ui/MessageBox.h"

/// Shows a message box that another player has caused, such as an invitation. Such boxes are queued, and wait until they may
/// interrupt the player. The time limit of a box starts when it becomes visible:
///
///     MessageBox::MessageData question(…, 10, MessageBox::BS_OKCANCEL);
///     question.funcClose = { … };                                     // true once the question is withdrawn
///     startTask(AskForOthers(question));
///
/// `bears`: more activities that this box may interrupt, such as a fight.
Task AskForOthers(MessageBox::MessageData question, PlayerActivity bears = PlayerActivity::Nothing);
/// Whether a message box of AskForOthers() is visible or queued.
bool DoOthersAsk();
