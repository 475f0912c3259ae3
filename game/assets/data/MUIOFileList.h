// Which interface file belongs to a theme.
#pragma once

#include <string>
#include <string_view>

#include "game/util/Table.h"

namespace game {

struct MUIOFileListInfo {
  std::string theme;
  std::string uio_file;

  static void Columns(ColumnList<MUIOFileListInfo>& columns) {
    columns("theme", &MUIOFileListInfo::theme)("uio_file", &MUIOFileListInfo::uio_file);
  }
};

class MUIOFileList : public KeyedTable<MUIOFileList, MUIOFileListInfo, &MUIOFileListInfo::theme> {
 public:
  using Info = MUIOFileListInfo;

  std::string UIOFile(std::string_view theme) const {  // empty for an unknown one
    const Row<Info>* row = dict.Find(theme);
    return row ? (*row)->uio_file : std::string();
  }
};

}  // namespace game
