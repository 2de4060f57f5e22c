#pragma once

namespace ulvar {

/// Some texts say what people do: "{Tap|Click} to continue". Those who use a finger read the first word, all others the
/// second. Texts on the screen follow at once.
void SpeakToFingers(bool touches);

}  // namespace ulvar
