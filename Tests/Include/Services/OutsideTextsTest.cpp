/*
 * Checks the helpers that read JSON and build URLs from texts the program does not control. Bad
 * input must end in an empty result or the caller's default, and inserted values must not change
 * the structure of what they are put into.
 */
#include "Src/Include/Services/Json.h"
#include "Src/Include/Services/UrlText.h"

#include <gtest/gtest.h>

namespace {

TEST(Json, BrokenAndBottomlessTextsAreNoJson) {
    // A parser that recursed for each bracket without a limit could exhaust the stack on the last
    // text.
    for (const std::string& text : {std::string(), std::string("x"), std::string("{\"a\":"), std::string(100000, '[')})
        EXPECT_FALSE(ParseJson(text));
    EXPECT_FALSE(ParseJson(static_cast<const wchar_t*>(nullptr)));
    EXPECT_EQ(JsonText(*ParseJson(L"{\"a\":\"字\"}"), "a"), L"字");
}

TEST(Json, MembersOfAnotherShapeGiveTheDefault) {
    const Json::Value object = *ParseJson(R"({"whole":7,"real":-2.9,"digits":"9007199254740993","word":"7a","huge":1e300,
                                              "yes":true,"list":[1,2],"object":{"a":1},"null":null})");
    EXPECT_EQ(JsonInt(object, "real"), -2);
    EXPECT_EQ(JsonInt(object, "yes"), 1);
    // This is 2^53 + 1, which a double cannot hold, so a detour through double would give ...992.
    EXPECT_EQ(JsonInt64(object, "digits"), 9007199254740993);
    EXPECT_EQ(JsonText(object, "whole"), L"7");
    for (const char* name : {"digits", "word", "huge", "list", "object", "null", "missing"})
        EXPECT_EQ(JsonInt(object, name, -1), -1) << name;
    EXPECT_EQ(JsonText(object, "list", L"none"), L"none");
    EXPECT_EQ(JsonItems(object, "list").size(), 2u);
    EXPECT_TRUE(JsonItems(object, "object").empty());
    EXPECT_EQ(JsonInt(object["list"], "a", -1), -1);
}

TEST(Json, RepliesAreCompactAndSorted) {
    webinterface::ReplyData reply;
    reply["b"] = 2;
    reply["a"] = ToJson(L"x");
    // The code member is there without being set, and comes after the sorted ones.
    EXPECT_STREQ(JsonToBSTR(reply), LR"({"a":"x","b":2,"code":0})");
}

TEST(UrlText, OnlyAMatchingTemplateIsFilled) {
    // The %s inside the argument stays as it is: inserted text is not read as a template again.
    EXPECT_EQ(FillUrlTemplate(L"http://a/%s?k=%d&p=100%%&s=%ls", L"v%s", -3, std::string("s")), L"http://a/v%s?k=-3&p=100%&s=s");
    for (const wchar_t* pattern : {L"", L"%s", L"%d%s", L"%s%d%s", L"%s%n", L"%s%999999d", L"%s%d%", L"%s%2F%d"})
        EXPECT_FALSE(FillUrlTemplate(pattern, L"v", 1)) << pattern;
}

TEST(UrlText, AnIdAddsNoKeys) {
    EXPECT_EQ(EncodeId(L"a0012_B-c.d"), L"a0012_B-c.d");
    EXPECT_EQ(EncodeId(L"a&file=/~字"), L"a%26file%3D%2F%7E%E5%AD%97");
}

}  // namespace
