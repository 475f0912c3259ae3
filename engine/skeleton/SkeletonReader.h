// Reads the skeleton format (docs/skeletons.md). Runs on any thread.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Markup.h"
#include "engine/skeleton/SkeletonData.h"

namespace engine {

// Faults() is the only const method here, and the others may change m_File or m_Data. One reader
// therefore cannot serve two threads at once without a lock, while a reader for each thread shares
// no members.
class SkeletonReader {
 public:
  SkeletonReader(std::string_view xml, const std::string& name);

  SkeletonDataPtr Read();
  // The list lives inside m_File, so the reference ends with the reader. Copy the faults if they
  // must outlast it.
  const std::vector<std::string>& Faults() const { return m_File.Faults(); }

 private:
  void ReadSheet(const pugi::xml_node& element);
  void ReadBone(const pugi::xml_node& element, int parent, int depth);
  void ReadSlot(const pugi::xml_node& element);
  void ReadSkin(const pugi::xml_node& element);
  SkeletonRegion ReadRegion(const pugi::xml_node& element);
  BonePose ReadPose(const pugi::xml_node& element);

  void ReadMotion(const pugi::xml_node& element);
  void ReadTimelines(const pugi::xml_node& element, bool ofBone, int target, Ease ease,
                     SkeletonMotion& motion);
  void ReadOrder(const pugi::xml_node& element, SkeletonMotion& motion);
  void ReadEvent(const pugi::xml_node& element, SkeletonMotion& motion);

  int Lookup(const pugi::xml_node& element, const char* attribute, bool bone);
  Ease ReadEase(const pugi::xml_node& element, Ease missing);
  float ReadTime(const pugi::xml_node& element);

  MarkupFile m_File;
  SkeletonDataPtr m_Data;
};

}  // namespace engine
