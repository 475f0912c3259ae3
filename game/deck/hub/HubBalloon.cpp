/*
 * Fits the shared balloon to its text and sets it above the speaker, held within the width of the
 * hit area while its tail still points at whoever speaks.
 */
#include "game/deck/hub/HubBalloon.h"

#include "engine/base/Text.h"
#include "game/frame/ScreenParts.h"
#include "game/util/Util.h"

namespace game {

HubBalloon::HubBalloon(Node& area)
    : BalloonObj(area.Need("Balloon")),
      BalloonTriangle(area.Need("Balloon/Triangle")),
      BalloonHitObj(area.Need("Hit")),
      BalloonText(area.Need<Label>("Balloon/Text")),
      BalloonNameText(area.Need<Label>("Balloon/Name/Text")) {
  Clear();
}

void HubBalloon::Show(std::string_view name, const std::string& line, Vec2 speaker) {
  constexpr float ABOVE = 290, TAIL_ROOM = 22, BESIDE_TEXT = 52, BESIDE_NAME = 84, WIDEST = 480;
  const std::string text = ReplaceAll(line, "|", "\n");
  // Only a changed text sounds. Hide keeps the text and Clear drops it, so the same line sounds
  // again only after Clear.
  if (text != BalloonText->Text()) PlaySe(Se::BALLOON);
  BalloonObj->SetActive(true);
  BalloonText->SetText(text);
  BalloonNameText->SetText(name);

  // Measured after both texts have been set, as the widths depend on them.
  const float wanted =
      std::max(BalloonText->PreferredWidth() + BESIDE_TEXT, BalloonNameText->PreferredWidth() + BESIDE_NAME);
  BalloonObj->SetWidth(std::min(wanted, WIDEST));

  const float middle = BalloonHitObj->LocalPosition().x,
              room = (BalloonHitObj->Width() - BalloonObj->Width()) / 2;
  const float reach = BalloonObj->Width() / 2 - TAIL_ROOM;
  // With the middle at 0, an area of 1000 and a balloon of 400, room is 300: a speaker at 450 gets
  // the balloon at 300 and the tail at 150, within its reach of 178.
  const float x = Util::Range(speaker.x, middle - room, middle + room);
  BalloonObj->SetLocalPosition({x, speaker.y + ABOVE, 0});
  BalloonTriangle->SetLocalX(Util::Range(speaker.x - x, -reach, reach));
}

void HubBalloon::Clear() {
  Hide();
  BalloonText->SetText("");
  BalloonNameText->SetText("");
}

}  // namespace game
