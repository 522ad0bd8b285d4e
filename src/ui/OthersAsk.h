#pragma once

#include "engine/Task.h"
#include "ui/Interruptions.h"
#include "ui/MessageBox.h"

/// What other players ask this one, such as whether he joins them. Each question waits for its moment, as all that comes by
/// itself, and for those that came before it. Its time begins once he sees it.
///
///     MessageBox::MessageData question(…, 10, MessageBox::BS_OKCANCEL);
///     question.funcClose = { … };                                     // who has asked may take it back meanwhile
///     startTask(AskForOthers(question));
///
/// `bears`: what an urgent one does not wait for.
Task AskForOthers(MessageBox::MessageData question, PlayerActivity bears = PlayerActivity::Nothing);
/// Something waits for him, or shows: what would open by itself stays away.
bool DoOthersAsk();
