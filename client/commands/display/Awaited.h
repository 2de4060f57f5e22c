#pragma once

namespace ulvar {

/// The bar says whom people wait for, with this text from the table. In an auction all are asked at once: it names
/// those who still have to bid, and whoever is asked here keeps the own question.
void SayWhoIsAwaited(const char* prompt);

}  // namespace ulvar
