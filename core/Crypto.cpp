/*
 * Wraps Poco's hashes, Base64 and AES-128 in CBC mode in plain functions, with std::string as a
 * container for bytes that may include zeros. Both AES directions build their cipher in
 * makeCipher() and run it through transform(). Decryption reports a Poco exception as false, while
 * encryption lets it through.
 */
#include "core/Crypto.h"

#include <Poco/Base64Decoder.h>
#include <Poco/Base64Encoder.h>
#include <Poco/Crypto/Cipher.h>
#include <Poco/Crypto/CipherFactory.h>
#include <Poco/Crypto/CipherKey.h>
#include <Poco/Crypto/CryptoTransform.h>
#include <Poco/Crypto/OpenSSLInitializer.h>
#include <Poco/HMACEngine.h>
#include <Poco/MD5Engine.h>
#include <Poco/SHA1Engine.h>

#include <algorithm>
#include <openssl/crypto.h>
#include <sstream>

namespace
{
using Bytes = Poco::Crypto::CipherKey::ByteVec;

// Poco gives back what its ciphers and secure connections share with the last of them, even while another thread begins
// anew, and that damages the memory. So there is one from the start that never goes. OpenSSL itself stays, too:
// requests may still begin while the program ends.
[[gnu::used]] const int openSslStays = OPENSSL_init_crypto(OPENSSL_INIT_NO_ATEXIT, nullptr);
// Has to stay below openSslStays: globals of one file are initialized in order, and
// OPENSSL_INIT_NO_ATEXIT must reach OpenSSL before anything else initializes it.
[[gnu::used]] const auto* const keptOpenSsl = new Poco::Crypto::OpenSSLInitializer;

Poco::Crypto::Cipher::Ptr makeCipher(const AesKey& key, const AesKey& vector)
{
    const Poco::Crypto::CipherKey cipherKey("aes-128-cbc", Bytes(key.begin(), key.end()),
                                            Bytes(vector.begin(), vector.end()));
    return Poco::Crypto::CipherFactory::defaultFactory().createCipher(cipherKey);
}

std::string transform(Poco::Crypto::CryptoTransform& transform, const std::string& bytes)
{
    // Room for the bytes and two blocks more, as transform() and finalize() may each need a spare
    // one. 13 bytes to encrypt get 45; the padded block makes 16, and resize() cuts the rest.
    std::string result(bytes.size() + 2 * transform.blockSize(), '\0');
    auto* output = reinterpret_cast<unsigned char*>(result.data());
    std::streamsize length =
        transform.transform(reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), output, result.size());
    length += transform.finalize(output + length, result.size() - length);
    result.resize(length);
    return result;
}
}

std::string md5Hex(const std::string& bytes)
{
    Poco::MD5Engine engine;
    engine.update(bytes);
    return Poco::DigestEngine::digestToHex(engine.digest());
}

std::string hmacSha1Base64(const std::string& text, const std::string& key)
{
    Poco::HMACEngine<Poco::SHA1Engine> engine(key);
    engine.update(text);
    const Poco::DigestEngine::Digest& digest = engine.digest();
    // Encodes the 20 raw bytes of the digest, not their hexadecimal form, which gives 28
    // characters.
    return base64Encode({digest.begin(), digest.end()});
}

std::string base64Encode(const std::string& bytes)
{
    std::ostringstream text;
    Poco::Base64Encoder encoder(text);
    // Keeps the result on one line, however long it is.
    encoder.rdbuf()->setLineLength(0);
    encoder << bytes;
    // Writes the last incomplete group with its "=", so it has to come before str().
    encoder.close();
    return text.str();
}

std::string base64Decode(const std::string& text)
{
    std::string bytes;
    std::istringstream input(text);
    Poco::Base64Decoder decoder(input);
    char byte;
    // get() also delivers bytes that look like blanks, which ">>" would skip.
    while (decoder.get(byte))
        bytes += byte;
    return bytes;
}

bool aesKeyFromHex(const std::string& text, AesKey& key)
{
    // Checked before anything is written, so a refused text leaves the key as it was.
    if (text.size() != 2 * key.size() || text.find_first_not_of("0123456789abcdefABCDEF") != text.npos)
        return false;
    const Poco::DigestEngine::Digest bytes = Poco::DigestEngine::digestFromHex(text);
    std::copy(bytes.begin(), bytes.end(), key.begin());
    return true;
}

std::string aesEncrypt(const std::string& plain, const AesKey& key, const AesKey& vector)
{
    return transform(*makeCipher(key, vector)->createEncryptor(), plain);
}

bool aesDecrypt(const std::string& cipher, const AesKey& key, const AesKey& vector, std::string& plain, bool padded)
{
    try
    {
        Poco::Crypto::CryptoTransform::Ptr decryptor = makeCipher(key, vector)->createDecryptor();
        // Without padding a wrong key goes unnoticed and gives meaningless bytes; only an
        // incomplete last block still fails.
        decryptor->setPadding(padded);
        plain = transform(*decryptor, cipher);
        return true;
    }
    catch (const Poco::Exception&)
    {
        return false;    // not this key, or damaged
    }
}
