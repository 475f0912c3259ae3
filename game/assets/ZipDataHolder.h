// An archive in memory, whose files are asked for by name.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/util/Zip.h"

namespace game {

class ZipDataHolder {
 public:
  static constexpr int MISSING = -1, DAMAGED = -2;

  explicit ZipDataHolder(std::optional<std::string> zipFileData)
      : m_ZipData(std::move(zipFileData)), ErrCode(m_ZipData ? 0 : MISSING) {}

  void Init() { m_Files.Clear(); }
  int Load() {  // 0, or one of the two above; nothing is found before it
    if (m_ZipData && !Zip::Load(m_Files, *m_ZipData)) ErrCode = DAMAGED;
    return ErrCode;
  }
  int GetErr() const { return ErrCode; }

  const std::string* GetFileByte(std::string_view filename) const {
    return ErrCode < 0 ? nullptr : m_Files.Find(filename);
  }
  std::vector<std::string> GetFileByteList(const std::vector<std::string>& filenames) const {
    std::vector<std::string> list;  // those that are there
    for (const std::string& filename : filenames) {
      if (const std::string* file = GetFileByte(filename)) list.push_back(*file);
    }
    return list;
  }
  void Dispose() {
    m_Files.Clear();
    m_ZipData.reset();
  }

 private:
  std::optional<std::string> m_ZipData;
  Zip::Files m_Files;
  int ErrCode;
};

}  // namespace game
