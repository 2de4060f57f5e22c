#pragma once

#include <QByteArray>
#include <QString>
#include <optional>

/// Encrypts texts with a pass phrase. The client's secret can be written into the options in this form.
///
/// An encrypted text is the Base64 of 32 bytes of salt, 32 random bytes that are mixed into the first block, and the
/// text in blocks of 32 bytes. AES has smaller blocks, so no library can read this form.
namespace ulvar::StringCipher {

/// Encrypts one block. The block and the key must have 32 bytes; otherwise the result is empty.
QByteArray EncryptBlock(const QByteArray& block, const QByteArray& key);

/// Encrypts a text. Empty when the system has no random numbers.
QString Encrypt(const QString& plainText, const QString& passPhrase);
/// Encrypts a text with this salt and these bytes for the first block, so that the result is always the same.
QString Encrypt(const QString& plainText, const QString& passPhrase, const QByteArray& salt, const QByteArray& first);

/// Decrypts a text. Nothing for a wrong pass phrase, or if the text was not encrypted in this form.
std::optional<QString> Decrypt(const QString& cipherText, const QString& passPhrase);

}  // namespace ulvar::StringCipher
