// The request that a tester builds by hand, as a tree of typed values; and a reply as a text to read.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/util/JSON2.h"

namespace game {

class InputParamInfo {
 public:
  // The members of a LIST have no names; those of an ARRAY have, and it is sent as an object.
  enum class PARAM_TYPE { INT = 0, STRING = 1, LIST = 2, ARRAY = 3 };
  using Ptr = std::shared_ptr<InputParamInfo>;

  explicit InputParamInfo(PARAM_TYPE type) : m_ParamType(type) {}

  PARAM_TYPE m_ParamType;
  std::string m_ParamName;
  std::optional<std::string> m_ParamValue;
  std::vector<Ptr> m_Elements;  // the newest first

  static const char* GetTypeStr(PARAM_TYPE type);
  bool IsInputOne() const { return m_ParamType == PARAM_TYPE::INT || m_ParamType == PARAM_TYPE::STRING; }
  void SetValue(const std::string& text);  // an INT has none unless it reads as one
  // All members of a list are alike, whatever is asked for. Null for what has no members.
  Ptr AddElement(PARAM_TYPE type);

  // Of an ARRAY.
  bool CheckInputInfo() const;  // its own members have names, and values
  JSON2Object ToObject() const;

 private:
  void CopyLayout(const InputParamInfo& model);
  JSON2Array ToArray() const;
  template <class Json, class Place>
  void PutInto(Json& json, const Place& place) const;
};

std::string ReplyToText(const JSON2Object& reply);

}  // namespace game
