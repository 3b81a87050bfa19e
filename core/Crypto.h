#pragma once

#include <array>
#include <cstdint>
#include <string>

std::string md5Hex(const std::string& bytes);
std::string hmacSha1Base64(const std::string& text, const std::string& key);
std::string base64Encode(const std::string& bytes);
std::string base64Decode(const std::string& text);    // of a broken text what stands before the fault

// AES-128 in CBC mode, padded to whole blocks.
using AesKey = std::array<uint8_t, 16>;
bool aesKeyFromHex(const std::string& text, AesKey& key);    // 32 digits
std::string aesEncrypt(const std::string& plain, const AesKey& key, const AesKey& vector);
bool aesDecrypt(const std::string& cipher, const AesKey& key, const AesKey& vector, std::string& plain,
                bool padded = true);
