#pragma once

namespace ulvar {

class ClientApplication;

/// Tells people that the program runs already, in the place of everything else, until they close the window.
int SayThatItRuns(ClientApplication& application);

}  // namespace ulvar
