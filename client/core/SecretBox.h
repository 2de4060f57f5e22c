#pragma once

#include <QByteArray>
#include <optional>

/// Encryption with a key. A text that has been changed after it was encrypted can't be decrypted.
namespace ulvar::SecretBox {

constexpr int KeySize = 32;

QByteArray RandomBytes(int count);
/// The encrypted text. Empty when encryption fails.
QByteArray Lock(const QByteArray& text, const QByteArray& key);
/// The decrypted text. Nothing when the key is another one or the box has been changed.
std::optional<QByteArray> Unlock(const QByteArray& box, const QByteArray& key);

}  // namespace ulvar::SecretBox
