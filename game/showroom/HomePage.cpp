/*
 * Plays a home screen whose state is held in plain members and changed by its buttons. The scene
 * reaches the handlers by the names given in Describe; they alter the numbers and write them
 * straight into the labels. Only the journey to the next stop takes time and runs as a routine,
 * guarded by m_Travelling. Dialogs and other pages are asked of the current Showroom, and without
 * one those buttons do nothing. Stroll is independent of the page and walks its node to and fro.
 */
#include "game/showroom/HomePage.h"

#include <algorithm>

#include "engine/animation/Ease.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/scene/Description.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/showroom/Jukebox.h"
#include "game/showroom/Served.h"
#include "game/showroom/Showroom.h"
#include "game/showroom/WaistUp.h"
#include "game/ui/Caption.h"
#include "game/ui/Gauge.h"

namespace game {

ENGINE_COMPONENT(HomePage);
ENGINE_COMPONENT(Stroll);

namespace {

constexpr int MOST_LP = 72;
constexpr int REFILL = 50;  // LP for as many jewels

struct Remark {
  const char* text;
  const char* face;
};
constexpr Remark REMARKS[] = {
    {"下一站，緊張。", "000000010"},
    {"下一站，有點餓。", "000000000"},
    {"咦？你也聽見了？", "000000020"},
    {"到站了，勇敢一點。", "000000040"},
};

struct Stop {
  const char* name;
  const char* place;
  const char* picture;
};
constexpr Stop STOPS[] = {
    {"燈塔街", "燈塔廣場", "bg_talk_000010021"},       {"魚市場", "遮雨棚下", "bg_talk_000020021"},
    {"山茶坡", "纜車站", "bg_talk_000030021"},         {"舊車廠", "團員休息室", "bg_talk_000040021"},
    {"花鐘公園", "慢十分的花鐘", "bg_talk_000050021"}, {"海螺灘", "浮標旁", "bg_talk_000060021"},
    {"書塔口", "閱覽階梯", "bg_talk_000070021"},       {"雲梯村", "雲上石階", "bg_talk_000080021"},
};

}  // namespace

void HomePage::Describe(Description& description) {
  description.Field("refillDialog", &HomePage::m_RefillDialog);
  description.Field("newsDialog", &HomePage::m_NewsDialog);
  description.Method("OnTalk", &HomePage::OnTalk);
  description.Method("OnNextStop", &HomePage::OnNextStop);
  description.Method("OnRefill", &HomePage::OnRefill);
  description.Method("OnGift", &HomePage::OnGift);
  description.Method("OnNews", &HomePage::OnNews);
  description.Method("OnOpen", &HomePage::OnOpen);
}

void HomePage::OnCreated() {
  if (const Ref<Jukebox> jukebox = Jukebox::Current()) jukebox->Play("BGM002");
  ShowMoney();
}

void HomePage::ShowMoney() {
  const Ref<Node> header = Need("Canvas/Header");
  header->Need<Label>("Lp/Label")->SetText(Format("LP {0}/{1}", m_Lp, MOST_LP));
  header->Need<Label>("Jewels/Label")->SetText(Format("{0:#,0}", m_Jewels));
  // The cast keeps this from being a division of whole numbers: 36 of 72 gives 0.5, not 0.
  header->Need<Gauge>("Lp/Gauge")->RunTo(static_cast<float>(m_Lp) / MOST_LP);
}

void HomePage::OnTalk() {
  // Moves on before showing and wraps round: of the four remarks, index 3 is followed by 0.
  m_Line = (m_Line + 1) % static_cast<int>(std::size(REMARKS));
  const Remark& remark = REMARKS[m_Line];
  Need<Label>("Canvas/Content/Balloon/Label")->SetText(remark.text);
  Need<WaistUp>("Canvas/Content/Person/Figure")->SetFigure(remark.face);
}

void HomePage::OnNextStop() {
  if (!m_Travelling) StartRoutine(Travel());
}

// Fades the new place in over the old one, then hands its picture to the lower image. m_Stop is
// the stop now being reached, and the caption names the one after it: at 7, the last of eight, the
// caption shows stop 0.
Step HomePage::Travel() {
  m_Travelling = true;
  const Stop& here = STOPS[m_Stop % std::size(STOPS)];
  const Stop& next = STOPS[(m_Stop + 1) % std::size(STOPS)];
  ++m_Stop;
  const Ref<Node> arriving = Need("Canvas/Places/Next");
  arriving->SetActive(true);  // still transparent
  // The node must be active while its picture is fetched, and the fade waits for it, or an empty
  // image would be faded in.
  arriving->Get<ServedPicture>()->SetAddress(here.picture);
  while (!arriving->Get<ServedPicture>()->IsShown()) co_await NextFrame();
  constexpr int FRAMES = 15;
  const Ref<Image> picture = arriving->Get<Image>();
  for (int frame = 1; frame <= FRAMES; ++frame) {
    picture->SetAlpha(Eased(Ease::OUT, static_cast<float>(frame) / FRAMES));
    co_await NextFrame();
  }
  // The lower image takes the picture over before the upper one vanishes, so the old place doesn't
  // flash up between.
  Need<Image>("Canvas/Places/Here")->SetPicture(picture->GetPicture());
  picture->SetAlpha(0);
  arriving->SetActive(false);
  Need<Caption>("Canvas/Content/NextStop")->SetNote(Format("{0}・{1}", next.name, next.place));
  m_Travelling = false;
}

void HomePage::OnRefill() {
  const Ref<Showroom> showroom = Showroom::Current();
  const Ref<Node> dialog = showroom ? showroom->ShowDialog(m_RefillDialog) : nullptr;
  if (!dialog) return;
  const Ref<Node> window = dialog->Need("Window");
  window->Need<Label>("Lp/Before")->SetText(std::to_string(m_Lp));
  window->Need<Label>("Lp/After")->SetText(std::to_string(m_Lp + REFILL));
  window->Need<Label>("Jewels/Before")->SetText(Format("{0:#,0}", m_Jewels));
  window->Need<Label>("Jewels/After")->SetText(Format("{0:#,0}", m_Jewels - REFILL));
  const Ref<Button> ok = window->Need<Button>("OK");
  // Refill doesn't check the jewels itself; this is what keeps them from falling below 0.
  ok->SetInteractable(m_Jewels >= REFILL);
  const Ref<HomePage> page(this);
  // The dialog is shown by the showroom, not by this page, so the page is tested before it is
  // used.
  ok->AddOnClick([page] {
    if (page) page->Refill();
  });
}

void HomePage::Refill() {
  m_Lp += REFILL;
  m_Jewels -= REFILL;
  ShowMoney();
}

void HomePage::OnGift() {
  if (m_Gifts == 0) return;
  --m_Gifts;
  const Ref<Node> gifts = Need("Canvas/Content/Gifts");
  gifts->Need("Badge")->SetActive(m_Gifts > 0);
  gifts->Need<Label>("Badge/Label")->SetText(std::to_string(m_Gifts));
  // Off and on again, so the petals start afresh even if those of the last gift are still active.
  gifts->Need("Petals")->SetActive(false);
  gifts->Need("Petals")->SetActive(true);
}

void HomePage::OnNews() {
  if (const Ref<Showroom> showroom = Showroom::Current()) showroom->ShowDialog(m_NewsDialog);
}

void HomePage::OnOpen(int page) {
  // One number carries two: 23 opens 2 and 3, so the second part can't go beyond 9.
  if (const Ref<Showroom> showroom = Showroom::Current()) showroom->Open(page / 10, page % 10);
}

void Stroll::Describe(Description& description) {
  description.Field("left", &Stroll::m_Left);
  description.Field("right", &Stroll::m_Right);
  description.Field("speed", &Stroll::m_Speed);
}

// The step is scaled by the time of the frame, so the pace doesn't depend on the frame rate. With
// m_Right at 100, a place of 98 and a step of 5 give 103: the walker turns and is held at 100.
void Stroll::OnUpdate() {
  const Ref<Node> node = GetNode();
  const float step = m_Speed * clock::FrameSeconds();
  const float x = node->AnchoredPosition().x + (m_Back ? -step : step);
  if (x >= m_Right) m_Back = true;
  if (x <= m_Left) m_Back = false;
  node->SetAnchoredX(std::clamp(x, m_Left, m_Right));
  // The scale is negative while walking back, so its size is taken without the sign; otherwise the
  // mirroring would undo itself on the next update.
  const float size = std::abs(node->LocalScale().x);
  node->SetLocalScale({m_Back ? -size : size, size, 1});
}

}  // namespace game
