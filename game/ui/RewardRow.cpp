/*
 * Finds its three parts once, when it is built from a row's node, and fills them together on each
 * Show.
 */
#include "game/ui/RewardRow.h"

#include "game/ui/TextExtensions.h"

namespace game {

RewardRow::RewardRow(engine::Node& node)
    : icon(node.Need<RewardIcon>("Icon")),
      name(node.Need<engine::Label>("txt_ItemName")),
      num(node.Need<engine::Label>("txt_ItemNum")) {}

void RewardRow::Show(const RewardIcon::Loader& loader, int kind, int id, const std::string& itemName,
                     const std::string& number) const {
  // A count of 0 hides the icon's own number, as the label beside it shows one.
  icon->Show(loader, kind, id, 0);
  TextExtensions::SetScaledText(*name, itemName);
  TextExtensions::SetScaledText(*num, number);
}

}  // namespace game
