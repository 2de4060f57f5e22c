/*
 * Encrypts a text into one self-contained byte array and decrypts it again with the same 32-byte
 * key. Each call of the encrypting side draws a fresh random nonce and puts it in front, so the
 * other side needs nothing but the box and the key. Failures show as an empty array or as no
 * value.
 */
#include "client/core/SecretBox.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <memory>

namespace ulvar::SecretBox {

namespace {

// The cipher is AES-256-GCM. A box holds the nonce, the encrypted text, and the tag that proves both.
constexpr int NonceSize = 12;
constexpr int TagSize = 16;

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

const unsigned char* Bytes(const QByteArray& bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }
unsigned char* Bytes(QByteArray& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

}  // namespace

QByteArray RandomBytes(int count) {
    QByteArray bytes(count, Qt::Uninitialized);
    // On failure the array is empty, so callers must check the size before they use the bytes.
    return RAND_bytes(Bytes(bytes), count) == 1 ? bytes : QByteArray();
}

QByteArray Lock(const QByteArray& text, const QByteArray& key) {
    const QByteArray nonce = RandomBytes(NonceSize);
    const Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    QByteArray cipher(text.size(), Qt::Uninitialized);
    QByteArray tag(TagSize, Qt::Uninitialized);
    int written = 0;
    // OpenSSL gets bare pointers and reads 32 and 12 bytes from them, so both sizes are checked
    // before the first call. The tag exists only after the final step, which is why it is fetched
    // last.
    const bool done = key.size() == KeySize && nonce.size() == NonceSize && context &&
                      EVP_EncryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(nonce)) &&
                      EVP_EncryptUpdate(context.get(), Bytes(cipher), &written, Bytes(text), text.size()) &&
                      EVP_EncryptFinal_ex(context.get(), Bytes(cipher) + written, &written) &&
                      EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, TagSize, tag.data());
    // A text of 5 bytes gives a box of 12 + 5 + 16 = 33 bytes.
    return done ? nonce + cipher + tag : QByteArray();
}

std::optional<QByteArray> Unlock(const QByteArray& box, const QByteArray& key) {
    // 28 bytes is a box around an empty text. Anything shorter would give the slice below a
    // negative length.
    if (box.size() < NonceSize + TagSize || key.size() != KeySize) return {};
    const QByteArray nonce = box.first(NonceSize);
    const QByteArray cipher = box.sliced(NonceSize, box.size() - NonceSize - TagSize);
    QByteArray tag = box.last(TagSize);
    const Context context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    QByteArray text(cipher.size(), Qt::Uninitialized);
    int written = 0;
    // The tag must be set before the final step, which compares it. Until that succeeds the bytes
    // in `text` are unproven, so they are returned only afterwards.
    const bool done = context &&
                      EVP_DecryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, Bytes(key), Bytes(nonce)) &&
                      EVP_DecryptUpdate(context.get(), Bytes(text), &written, Bytes(cipher), cipher.size()) &&
                      EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, TagSize, tag.data()) &&
                      EVP_DecryptFinal_ex(context.get(), Bytes(text) + written, &written) > 0;
    return done ? std::optional(text) : std::nullopt;
}

}  // namespace ulvar::SecretBox
