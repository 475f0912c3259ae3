// What the active battle deck brings beside its values: the gain by the music's attribute, its styles, and
// the skills that its members play together.
#pragma once

#include <array>

#include "engine/scene/Template.h"
#include "game/ui/DialogScene.h"
#include "game/util/Table.h"

namespace game {

struct MLinkSkillOne;

class DeckBonus : public DialogScene {
 public:
  static void Describe(engine::Description& description);

  bool m_EditMode = false;  // without a quest: no guest and no music
  void SetEditMode(bool editMode) { m_EditMode = editMode; }

  Step Drive() override;

 private:
  void SetUp() override;
  void CreateScroll();
  Ref<engine::Node> AddBlock(const engine::TemplatePtr& block, std::string_view caption);
  void AddLinkSkills();
  void FillLinkSkill(const engine::Node& row, const MLinkSkillOne& skill);

  engine::TemplatePtr m_Node_Attr, m_Node_Style, m_Node_LinkSkill, m_Node_LinkSkillOne;
  Ref<engine::Animator> m_WindowAnim;
  Ref<engine::Node> m_ScrollContent;
  bool m_IsClosed = false;
};

}  // namespace game
