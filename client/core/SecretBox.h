#pragma once

#include <QByteArray>
#include <optional>

/// Encryption that notices any change to what it has locked up.
namespace ulvar::SecretBox {

constexpr int KeySize = 32;

QByteArray RandomBytes(int count);
/// Empty when the machine cannot do it.
QByteArray Lock(const QByteArray& text, const QByteArray& key);
/// Nothing for another key, and for a text that has been changed.
std::optional<QByteArray> Unlock(const QByteArray& box, const QByteArray& key);

}  // namespace ulvar::SecretBox
