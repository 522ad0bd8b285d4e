/*
 * Checks the rules for pass phrases and the encryption between client and host. A proof is derived
 * from the host's key, the name and the pass phrase, so a proof for one host is useless at
 * another. Sealed messages use the open key of one side and the secret key of the other.
 */
#include "net/PassPhrase.h"

#include <gtest/gtest.h>
#include <stdexcept>

TEST(PassPhraseTest, ProofDependsOnHostNameAndPassPhrase)
{
    const std::string host(64, '1'), other(64, '2'), phrase = "three herons under one lamp";
    const std::string proof = PassPhrase::proof(host, "lin", phrase);
    EXPECT_EQ(proof, "c80e23d48167b872e656e48af29321d3d1813050bb4c5550fd45010cecf4916f")
        << "stored proofs would become invalid";
    // Outer spaces are dropped and full-width letters become plain ones. Case is ignored in the
    // name, but not in the pass phrase, as the capital T below shows.
    EXPECT_EQ(PassPhrase::proof(host, " ＬＩＮ", "three herons under one ｌａｍｐ "), proof)
        << "full-width characters are equivalent";
    for (const std::string& another : {PassPhrase::proof(other, "lin", phrase), PassPhrase::proof(host, "mei", phrase),
                                       PassPhrase::proof(host, "lin", "Three herons under one lamp")})
        EXPECT_NE(another, proof);
    EXPECT_THROW(PassPhrase::proof("no key", "lin", phrase), std::invalid_argument);
}

TEST(PassPhraseTest, ChecksTheMinimumLength)
{
    // Spaces at the end do not count. Six Chinese characters suffice where 11 Latin ones do not,
    // and five fail despite their 15 bytes, so neither characters nor bytes are simply counted.
    for (const auto& [typed, isEnough] : {std::pair("", false),
                                          {"lampheron12", false},
                                          {"lampheron   ", false},
                                          {"lamp heron 12", true},
                                          {"燈下三隻鷺", false},
                                          {"孤燈下三隻鷺", true}})
        EXPECT_EQ(PassPhrase::isLongEnough(typed), isEnough) << typed;
}

TEST(PassPhraseTest, OnlyTheRecipientOpensASealedMessage)
{
    const PassPhrase::Keys host = PassPhrase::newKeys(), client = PassPhrase::newKeys(), liar = PassPhrase::newKeys();
    const std::string sealed = PassPhrase::seal("his proof", host.open, client.secret);
    EXPECT_EQ(PassPhrase::open(sealed, client.open, host.secret), "his proof");
    EXPECT_THROW(PassPhrase::open(sealed, client.open, liar.secret), std::invalid_argument);
    std::string changed = sealed;
    // Picks a digit that differs from the last one, so the message is certainly changed.
    changed.back() = changed.back() == '0' ? '1' : '0';
    for (const std::string& damaged :
         {changed, sealed.substr(2), sealed.substr(0, 40), std::string("?"), std::string()})
        EXPECT_THROW(PassPhrase::open(damaged, client.open, host.secret), std::invalid_argument) << damaged;
    EXPECT_THROW(PassPhrase::seal("", std::string(64, '0'), client.secret), std::invalid_argument)
        << "a weak key would make the message readable";
}
