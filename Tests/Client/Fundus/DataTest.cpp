/*
 * Checks that a data bag returns a value only under its exact name and kind, and that a miss
 * answers S_FALSE without touching the caller's variable.
 */
#include "Client/Fundus/Data.h"

#include <gtest/gtest.h>

namespace {

TEST(Data, ValuesKeepTheirKind) {
    CComPtr<IQKData> bag, inner;
    ASSERT_EQ(Util::Data::CreateQKData(&bag), S_OK);
    ASSERT_EQ(Util::Data::CreateQKData(&inner), S_OK);
    bag->SetInt(L"value", 7);
    // Too large for 32 bits, so a value cut to an int would show.
    bag->SetInt64(L"From", int64_t{1} << 40);
    bag->SetString(L"title", L"片名");
    bag->SetData(L"inner", inner);

    int number = -1;
    int64_t large = -1;
    CComBSTR text;
    CComPtr<IQKData> data;
    EXPECT_EQ(bag->GetInt(L"value", &number), S_OK);
    EXPECT_EQ(bag->GetInt64(L"From", &large), S_OK);
    EXPECT_EQ(bag->GetString(L"title", &text), S_OK);
    EXPECT_EQ(bag->GetData(L"inner", &data), S_OK);
    EXPECT_EQ(number, 7);
    EXPECT_EQ(large, int64_t{1} << 40);
    EXPECT_EQ(text, CComBSTR(L"片名"));
    EXPECT_EQ(data, inner);

    EXPECT_EQ(bag->GetInt(L"Value", &number), S_FALSE) << "case counts";
    EXPECT_EQ(bag->GetInt(L"title", &number), S_FALSE) << "another kind";
    EXPECT_EQ(number, 7) << "the caller's value stays";
    EXPECT_EQ(bag->GetInt(L"value", nullptr), E_POINTER);
    // Replaces the number of the same name by a string. A null string is stored as an empty one
    // and still found, whereas null data reads back as missing.
    bag->SetString(L"value", nullptr);
    EXPECT_EQ(bag->GetString(L"value", &text), S_OK);
    EXPECT_TRUE(text.IsEmpty());
    bag->SetData(L"inner", nullptr);
    EXPECT_EQ(bag->GetData(L"inner", &data), S_FALSE);
}

}  // namespace
