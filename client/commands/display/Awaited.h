#pragma once

namespace ulvar {

/// Says on the action bar which player the game waits for, with this text. In an auction the text names all players who
/// still have to bid. If one of them is on this device, the bar keeps that player's own question.
void SayWhoIsAwaited(const char* prompt);

}  // namespace ulvar
