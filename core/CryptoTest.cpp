/*
 * Tests the digests, Base64, AES and URL encoding against fixed answers, by round trips and from
 * six threads at once.
 */
#include "core/Crypto.h"
#include "core/Url.h"

#include <chrono>
#include <gtest/gtest.h>
#include <thread>
#include <vector>

// Known answers of RFC 1321, RFC 2202 and NIST SP 800-38A.
TEST(Crypto, givesTheKnownDigests)
{
    EXPECT_EQ(md5Hex("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
    EXPECT_EQ(hmacSha1Base64("what do ya want for nothing?", "Jefe"), "7/zfauXrL6LSdBbV8YTfnCWafHk=");
    // A key of 80 bytes is longer than SHA-1's block of 64, so it has to be hashed before use.
    EXPECT_EQ(hmacSha1Base64("Test Using Larger Than Block-Size Key - Hash Key First", std::string(80, '\xAA')),
              "qkrl4VJy0A6VcFY3zoo7Ve1AIRI=");

    AesKey key, vector;
    ASSERT_TRUE(aesKeyFromHex("2b3f4c92420bce57e3989dce43c2c7c5", key));
    // Upper-case digits here, lower-case ones above: both must be read.
    ASSERT_TRUE(aesKeyFromHex("00CF3BA3E3CC6CC2887CA4115725F521", vector));
    const std::string block = "\x6b\xc1\xbe\xe2\x2e\x40\x9f\x96\xe9\x3d\x7e\x11\x73\x93\x17\x2a";
    // The known answer is one block, so what follows it in the cipher is cut off.
    EXPECT_EQ(base64Encode(aesEncrypt(block, key, vector).substr(0, 16)), "dkmrrIEZskbO6Y6bEukZfQ==");
}

TEST(Crypto, decryptsOnlyWhatWasEncryptedWithTheKey)
{
    const AesKey key = {1}, otherKey = {2}, vector = {};
    const std::string cipher = aesEncrypt("progress", key, vector);
    std::string plain;

    EXPECT_TRUE(aesDecrypt(cipher, key, vector, plain));
    EXPECT_EQ(plain, "progress");
    EXPECT_TRUE(aesDecrypt(cipher, key, vector, plain, false));
    // The 8 bytes of text leave 8 of the block free, and each padding byte holds that count.
    EXPECT_EQ(plain, "progress" + std::string(8, 8));
    EXPECT_FALSE(aesDecrypt(cipher, otherKey, vector, plain));
    // One byte short of 16 is no whole block.
    EXPECT_FALSE(aesDecrypt(cipher.substr(1), key, vector, plain));
}

// One save is written while the game reads another.
TEST(Crypto, worksInSeveralThreadsAtOnce)
{
    const AesKey key = {1, 2, 3};
    const auto work = [&key](int number)
    {
        for (int i = 0; i < 3000; ++i)
        {
            std::string plain;
            EXPECT_TRUE(aesDecrypt(aesEncrypt("Lava", key, key), key, key, plain));
            EXPECT_EQ(plain, "Lava");
            // Asks for 0 to 49 microseconds: thread 6 waits 4 in round 9, since 54 % 50 is 4.
            std::this_thread::sleep_for(std::chrono::microseconds(i * number % 50));    // now and then nobody works
        }
    };
    std::vector<std::thread> threads;
    for (int i = 1; i <= 6; ++i)
        threads.emplace_back(work, i);
    for (std::thread& thread : threads)
        thread.join();
}

TEST(Crypto, encodesBytesAsText)
{
    std::string bytes;
    for (int i = 0; i < 256; ++i)
        bytes += static_cast<char>(i);

    EXPECT_EQ(base64Encode("any carnal pleas"), "YW55IGNhcm5hbCBwbGVhcw==");
    // 256 bytes become 344 characters, enough to show an encoder that breaks lines.
    EXPECT_EQ(base64Encode(bytes).find('\n'), std::string::npos);
    EXPECT_EQ(base64Decode(base64Encode(bytes)), bytes);
    EXPECT_EQ(base64Decode("aGVsbG8h!"), "hello!");

    EXPECT_EQ(urlEncode("a-z_.~ /ä&%"), "a-z_.~%20%2F%C3%A4%26%25");
    // The pairs come out by name, not as given, and the quote encloses the values alone.
    EXPECT_EQ(joinUrlEncodedParams("&", "'", {{"b", "1 2"}, {"a", "x"}}, "="), "a='x'&b='1%202'");
}
