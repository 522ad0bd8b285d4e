#pragma once

#include "engine/Task.h"
#include "ui/Interruptions.h"
#include "ui/MessageBox.h"

/// Asks the player a question of another player, such as an invitation. Questions are queued, and wait until they may interrupt
/// the player. Their time limit starts when they are visible:
///
///     MessageBox::MessageData question(…, 10, MessageBox::BS_OKCANCEL);
///     question.funcClose = { … };                                     // true once the question is withdrawn
///     startTask(AskForOthers(question));
///
/// `bears`: activities that an urgent question may interrupt.
Task AskForOthers(MessageBox::MessageData question, PlayerActivity bears = PlayerActivity::Nothing);
/// Whether a question of another player is visible or queued. Other windows do not open by themselves then.
bool DoOthersAsk();
