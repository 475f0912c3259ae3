/*
 * Runs the people on the stage: small figures that can be added and dragged, and one person from
 * the waist up. m_MCList holds the small figures by number; a press makes the nearest one
 * m_HeldMC, and the following frames drag it or treat the release as a tap. For the larger one,
 * the chosen face and costume are joined into one number, which LoadWU() loads. The panel's
 * switches and alpha are kept here, not in the character, so they can be applied again after each
 * load.
 */
#include "game/debug/viewers/DebugStoryChara.h"
#include "game/master/ConstText.h"
#include "game/util/Objects.h"

namespace game {
namespace {

constexpr int FIGURES = 16;
constexpr float REACH = 100, TAP_DISTANCE = 30, DRAG_DISTANCE = 10;
constexpr float GRIP_HEIGHT = 100;  // of the finger above a figure's feet

// Places in m_WUSwitchBtn. The accessories follow the mouth, so accessory 1 is at 1 + 1 = 2 and
// accessory 5 at 6; reordering that list means changing these too.
constexpr int SWITCH_EYE = 0, SWITCH_MOUTH = 1, ACCESSORIES = 5;
// Places in the list of the two labels, not truth values: ON is 0.
constexpr int ON = 0, OFF = 1;
constexpr int OPAQUE = 100;
constexpr Color CHOSEN{0.5f, 1, 0.8f, 1};

}  // namespace

// --- The small figures ---

void DebugStoryChara::CreateMCScroll() {
  std::vector<ScriptWord> lines;
  for (int id = 0; id < FIGURES; ++id) lines.push_back({Format("Prefab/Spine/Chara_{0}", id), ""});
  ShowWords(*m_Controls->Need<EditList>("MC/MCListScroll"), lines, [this](int id) { AddMiniChara(id); });
}

void DebugStoryChara::AddMiniChara(int id) {
  constexpr float SCALE = 15;
  // Each figure exists once, so a second tap on its row does nothing. A std::map does not move its
  // entries when others are added, which keeps m_HeldMC valid.
  const auto [place, isNew] = m_MCList.try_emplace(id);
  if (!isNew) return;
  const Ref<Node> node = Instantiate(LoadTemplate("Prefab/Story/StoryMiniChara"), m_MCLayer);
  node->SetName(Format("StoryMiniChara_{0}", id));
  StoryMiniChara& figure = place->second;
  figure.SetObject(OwnLoader(), node, 0, 0);
  figure.SetChara(id, id, StoryMiniChara::FACE_TYPE_DEFAULT, 0, 0, 0, 0, false);
  figure.Load(-1, SCALE);
  Util::SetLayer(*node, m_MCLayer->Layer());
}

// Gives the place for a figure's feet, 100 below the finger: a touch at height 250 means feet at
// 150. Picking and dragging both use it, so a held figure hangs below the finger and stays
// visible.
Vec2 DebugStoryChara::TouchPoint() const {
  const Vec2 point = Util::ScreenToCanvasPostion(pointer::Position(), *Need<Camera>("Camera/MiniCharaCamera"),
                                                 *Need("MiniCharaCanvas"));
  return point - Vec2(0, GRIP_HEIGHT);
}

StoryMiniChara* DebugStoryChara::NearestMiniChara(Vec2 point) {
  const auto distance = [=](const auto& one) { return glm::distance(Vec2(one.second.nowPosition_), point); };
  const auto nearest = std::ranges::min_element(m_MCList, {}, distance);
  // The end test comes first, since with no figures there is nothing to measure. A nearest figure
  // more than REACH away counts as none.
  return nearest != m_MCList.end() && distance(*nearest) <= REACH ? &nearest->second : nullptr;
}

// A tap shows the next sign of feeling, a drag takes the figure along.
void DebugStoryChara::TouchMiniCharas() {
  constexpr float STEP_TIME = 0.1f, MIX = 0.2f;
  // The frame of the press only picks a figure and notes where the finger started; dragging begins
  // with the next one. If no figure is near, m_HeldMC stays null and the next press tries again.
  if (!m_HeldMC) {
    if (!pointer::Pressed()) return;
    const std::vector<pointer::Hit> hits = pointer::HitsAt(pointer::Position());
    if (!hits.empty() && hits.front().node->IsBelow(m_Controls)) return;  // meant for a control before it
    m_TapStartPos = TouchPoint();
    m_HeldMC = NearestMiniChara(m_TapStartPos);
    return;
  }
  const Vec2 point = TouchPoint();
  const float way = glm::distance(point, m_TapStartPos);
  if (!pointer::Held()) {
    // The distance is measured from the start to the point of release. Between 10 and 30 both
    // rules apply: a release at 20 has already moved the figure and still shows the next sign.
    // After the last sign comes the first again.
    if (pointer::Released() && way < TAP_DISTANCE)
      m_HeldMC->SetEmocon((m_HeldMC->nowEmoconID_ + 1) % StoryMiniChara::EMOCON_NUM, true);
    m_HeldMC = nullptr;
  } else if (way > DRAG_DISTANCE) {
    // Faces the side of the starting point it is on, not the latest movement: dragged from x 50 to
    // 200 and back to 120, it still looks east.
    m_HeldMC->SetDirection(point.x > m_TapStartPos.x ? StoryMiniChara::MC_DIRECTION_E
                                                     : StoryMiniChara::MC_DIRECTION_W);
    m_HeldMC->SetPos(point.x, point.y);
    m_HeldMC->Update(STEP_TIME, MIX);
  }
}

// --- The panel of the one from the waist up ---

void DebugStoryChara::BindWUPanel() {
  BindButton(m_Controls, "WU/LoadBtn", m_MainExec, MainExec::WU_LOAD);
  for (int digit = 0; digit < std::ssize(m_WUCosIDs); ++digit) BindCostumeDigit(digit);
  for (const int step : {1, 10}) {
    OnClick(Format("WU/Alpha/PlusButton{0}", step), [this, step] { SetWUAlpha(m_WUAlpha + step); });
    OnClick(Format("WU/Alpha/MinusButton{0}", step), [this, step] { SetWUAlpha(m_WUAlpha - step); });
  }
  BindSwitches();
}

void DebugStoryChara::BindCostumeDigit(int digit) {
  const std::string path = Format("WU/Costume/NumTxt_{0}", digit + 1);
  for (const auto& [button, step] : {std::pair("/PlusBtn", 1), std::pair("/MinusBtn", -1)}) {
    OnClick(path + button, [this, path, digit, step] {
      // Each digit stops at 0 and 9, without carrying into its neighbour.
      m_WUCosIDs[digit] = std::clamp(m_WUCosIDs[digit] + step, 0, 9);
      m_Controls->Need<Label>(path)->SetText(std::to_string(m_WUCosIDs[digit]));
    });
  }
}

void DebugStoryChara::BindSwitches() {
  const Lines onOff{"ＯＮ", "ＯＦＦ"};
  // Filled in one go before the handlers are bound, because each keeps a reference to its entry.
  // Adding entries or assigning the list again later would leave those references dangling.
  m_WUSwitchBtn = {{"Eye", {"パチ", "開き", "閉じ"}},
                   {"Mouth", onOff, OFF},
                   {"Acce1", onOff, ON},
                   {"Acce2", onOff, OFF},
                   {"Acce3", onOff, OFF},
                   {"Acce4", onOff, ON},
                   {"Acce5", onOff, ON}};
  for (PartsManager& part : m_WUSwitchBtn) {
    const std::string button = Format("WU/{0}/OnOffBtn", part.m_Path);
    const Ref<Label> label = m_Controls->Need<Label>(button + "/Text");
    label->SetText(part.m_StrList[part.m_Idx]);
    OnClick(button, [this, &part, label] {
      part.m_Idx = (part.m_Idx + 1) % std::ssize(part.m_StrList);
      label->SetText(part.m_StrList[part.m_Idx]);
      UpdateWuStatus();
    });
  }
}

void DebugStoryChara::CreateWUScroll() {
  m_WUList = ScriptWord::OfType(ScriptWord::FACES);
  std::vector<ScriptWord> lines;
  for (const auto& [def, conv] : m_WUList) lines.push_back({def, "wu_" + conv});
  // The first row stands for "nothing chosen" too.
  ShowWords(*m_Controls->Need<EditList>("WU/WUListScroll"), lines, Storing(MainExec::WU_SCROLL_SELECT),
            [this](int row) { return row == m_WUIdx && row > 0 ? CHOSEN : WHITE; });

  const std::vector<ScriptWord> costumes = ScriptWord::OfType("服番号");
  lines.clear();
  for (const auto& [def, conv] : costumes) lines.push_back({def + "：" + conv, ""});
  // Keeps its own copy of the costumes, as it is called long after this function has returned.
  // Choosing a costume loads nothing; the number is used at the next LoadWU(). A costume whose
  // number cannot be read counts as 0.
  const auto choose = [this, costumes](int row) {
    m_WUCosIdx = row;
    m_WUCosID = ReadInt(costumes[row].conv).value_or(0);
  };
  ShowWords(*m_Controls->Need<EditList>("WU/CosListScroll"), lines, choose,
            [this](int row) { return row == m_WUCosIdx ? CHOSEN : WHITE; });
}

// --- The one from the waist up ---

Step DebugStoryChara::SelectWU(int row) {
  const std::int64_t face = ReadLong(m_WUList[row].conv).value_or(0);
  // A negative number stands for nobody. The last face stays in m_WUID, so the load button can
  // bring it back.
  if (face < 0) {
    m_WUCharacter.Release();
    return {};
  }
  m_WUID = face;
  m_WUIdx = row;
  return LoadWU();
}

Step DebugStoryChara::LoadWU() {
  constexpr std::int64_t COSTUME_PLACE = 1000;
  // The costume is added in thousands and the sum is filled up to nine digits: face 12 in costume
  // 3 gives 12 + 3 * 1000 = 3012, so "000003012".
  const std::string face = Format("{0:000000000}", m_WUID + m_WUCosID * COSTUME_PLACE);
  // The small faces of the talk window are one picture, without parts.
  if (StoryCharacter::GetType(face) != StoryCharacter::FACE_MINI) co_await m_WUCharacter.LoadWU(face);
  // Checked before the character's object is used below. On failure the dialog is shown and the
  // panel's text keeps its earlier name.
  if (!StoryCharacter::IsWULoaded(*OwnLoader(), face)) {
    const Lines lines{"無法讀取立繪。", "", "wu_" + face, "は存在しない恐れがあります。"};
    co_return co_await SimpleDialogStep(DialogText("読み込み失敗", lines));
  }
  Util::SetLayer(*m_WUCharacter.GetObject(), m_WUCharacter.GetObject()->Layer());
  // Switches and alpha may have been changed before this face was loaded, so both are applied
  // again to the new one.
  UpdateWuStatus();
  SetWUAlpha(m_WUAlpha);
  m_Controls->Need<Label>("WU/WUText")->SetText("wu_" + face);
}

void DebugStoryChara::UpdateWuStatus() {
  // In the order of the labels that BindSwitches() gives the eye switch, whose index picks from
  // here.
  constexpr int EYES[] = {StoryCharacter::EYE_TYPE_NONE, StoryCharacter::EYE_TYPE_OPEN,
                          StoryCharacter::EYE_TYPE_CLOSE};
  constexpr float LONG_SPEECH = 600;
  m_WUCharacter.SetEyeType(EYES[m_WUSwitchBtn[SWITCH_EYE].m_Idx]);
  // The mouth is driven by the length of a voice: a very long one keeps it moving, and 0 stops it.
  m_WUCharacter.SetVoice(m_WUSwitchBtn[SWITCH_MOUTH].m_Idx == ON ? LONG_SPEECH : 0.f);
  for (int id = 1; id <= ACCESSORIES; ++id) {
    m_WUSwitchBtn[SWITCH_MOUTH + id].m_Idx == ON ? m_WUCharacter.SetAccessoryOn(id)
                                                 : m_WUCharacter.SetAccessoryOff(id);
  }
}

void DebugStoryChara::SetWUAlpha(int percent) {
  // Steps may overshoot: 95 + 10 is cut to 100, which gives an alpha of 1. LoadWU() passes the
  // value already held, just to colour the newly loaded figure.
  m_WUAlpha = std::clamp(percent, 0, OPAQUE);
  m_Controls->Need<Label>("WU/Alpha/AlphaVal")->SetText(std::to_string(m_WUAlpha));
  const Color color = WHITE.WithAlpha(static_cast<float>(m_WUAlpha) / OPAQUE);
  m_WUCharacter.SetColorBack(color);
  m_WUCharacter.SetColorFront(color);
}

}  // namespace game
