/*
 * Builds requests the way the debug form does, as a tree of parameters. AddElement grows the tree,
 * CheckInputInfo says whether it may be sent and ToObject turns it into JSON; ReplyToText goes the
 * other way and makes an answer readable.
 */
#include "game/debug/account/data/InputParamInfo.h"

#include <gtest/gtest.h>

namespace game {
namespace {

using enum InputParamInfo::PARAM_TYPE;

InputParamInfo::Ptr Add(InputParamInfo& parent, InputParamInfo::PARAM_TYPE type, const char* name,
                        const char* value = nullptr) {
  const InputParamInfo::Ptr param = parent.AddElement(type);
  param->m_ParamName = name;
  if (value) param->SetValue(value);
  return param;
}

std::string Plain(const char* json) {
  return JSON2Object::loadJSON2Object(json, JSON2Style::SERVER).ToString();
}

// The first element of a list fixes the kind of the later ones: the string added to `numbers`
// becomes an INT of 0, and the INT added to `items` an object with the members of the first, left
// empty. New elements come out in front. Of two members with one name the later wins.
TEST(InputParamInfoTest, TheRequestIsAsShownAndListsHoldOneKind) {
  InputParamInfo request(ARRAY);
  Add(request, INT, "twice", "1");
  Add(request, STRING, "twice", "upper");
  const auto numbers = Add(request, LIST, "numbers");
  Add(*numbers, INT, "", "7");
  Add(*numbers, STRING, "", "no number");
  const auto items = Add(request, LIST, "items");
  const auto first = items->AddElement(ARRAY);
  Add(*first, INT, "id", "1001");
  Add(*first, STRING, "note", "soda");
  items->AddElement(INT);
  EXPECT_TRUE(request.CheckInputInfo());
  EXPECT_EQ(
      request.ToObject().ToString(),
      Plain(R"({"items":[{"note":"","id":0},{"note":"soda","id":1001}],"numbers":[0,7],"twice":"upper"})"));
}

// An empty string is a value, a value never set is not. 2147483648 is one more than an int holds.
TEST(InputParamInfoTest, WhatLacksANameOrAValueIsNotSent) {
  const struct {
    InputParamInfo::PARAM_TYPE type;
    const char *name, *value;
    bool isSound;
  } cases[] = {{INT, "a", "-5", true},          {INT, "", "5", false},   {INT, "a", "five", false},
               {INT, "a", "2147483648", false}, {STRING, "a", "", true}, {STRING, "a", nullptr, false},
               {LIST, "a", nullptr, true}};
  for (const auto& one : cases) {
    InputParamInfo request(ARRAY);
    Add(request, one.type, one.name, one.value);
    EXPECT_EQ(request.CheckInputInfo(), one.isSound) << &one - cases;
  }
}

TEST(InputParamInfoTest, RepliesReadMemberByMember) {
  // Nested lists are flattened into one line.
  EXPECT_EQ(ReplyToText(JSON2Object::loadJSON2Object(R"({"code":0,"ids":[1,[2,3]],"name":"bus"})")),
            "code : 0\n\nids : 1, 2, 3\n\nname : bus\n\n");
}

}  // namespace
}  // namespace game
