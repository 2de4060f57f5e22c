#pragma once

#include <QByteArray>
#include <QString>
#include <optional>

/// Turns a text into one that only the same pass phrase opens. Whoever prepares the options of a copy may write the
/// client's secret in this form.
///
/// It is the Base64 of 32 bytes of salt, 32 bytes that the first block is mixed with, and the text in blocks of 32
/// bytes. These are larger than those of AES, so no library reads them.
namespace ulvar::StringCipher {

/// Both of 32 bytes. Nothing else has a key.
QByteArray EncryptBlock(const QByteArray& block, const QByteArray& key);

/// Empty when the machine has no random numbers.
QString Encrypt(const QString& plainText, const QString& passPhrase);
/// The same with salt and first block given.
QString Encrypt(const QString& plainText, const QString& passPhrase, const QByteArray& salt, const QByteArray& first);

/// Nothing for another pass phrase, and for what is no such text.
std::optional<QString> Decrypt(const QString& cipherText, const QString& passPhrase);

}  // namespace ulvar::StringCipher
