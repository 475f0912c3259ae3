// What every place in a grid of cards has: a picture that takes taps and long presses, a frame, and a button
// that stands in for the card in the remove entry.
#pragma once

#include "engine/ui/Image.h"
#include "game/ui/ButtonHold.h"
#include "game/ui/ImageControl.h"

namespace game {

class CardCell {
 public:
  template <class T>
  using Ref = engine::Ref<T>;
  using Node = engine::Node;

  Ref<Node> tf;
  Ref<ButtonHoldDC> Button, RemoveButton;
  Ref<engine::RawImage> CardIconImg;
  Ref<ImageControl> Rari;

  void SetActive(bool isActive) { Show(tf, isActive); }
  void SetRarity(int index) {  // from 0
    if (Rari) Rari->Change(index);
  }
  // A press under way goes on.
  void SetCardFuncs(engine::ScrollArea* list, SimpleFunc onTap, SimpleFunc onHold) {
    Bind(*Button, list, std::move(onTap), std::move(onHold));
  }
  void SetRemoveFunc(engine::ScrollArea* list, const SimpleFunc& choose) {
    Bind(*RemoveButton, list, choose, choose);
  }

  // For owners that fill it in every frame: true, and the old picture gone, when it has to be loaded.
  bool NeedsPicture(int card_id, int image_no = 1) {
    const std::pair wanted(card_id, image_no);
    if (std::exchange(m_Picture, wanted) == wanted) return false;
    CardIconImg->SetTexture(nullptr);
    return true;
  }

 protected:
  CardCell(Node& node, std::string_view picture, std::string_view frame)
      : tf(&node),
        Button(node.Need<ButtonHoldDC>(picture)),
        RemoveButton(node.Find<ButtonHoldDC>("Remove")),
        CardIconImg(node.Need<engine::RawImage>(picture)),
        Rari(node.Find<ImageControl>(frame)) {}

  void ShowRemove(bool isRemove) {
    Show(RemoveButton, isRemove);
    Show(CardIconImg, !isRemove);
    Show(Rari, !isRemove);
  }

  // A part that this kind of cell may lack.
  static void Show(const Ref<Node>& part, bool isShown) {
    if (part) part->SetActive(isShown);
  }
  template <class Component>
  static void Show(const Ref<Component>& part, bool isShown) {
    if (part) part->GetNode()->SetActive(isShown);
  }

 private:
  static void Bind(ButtonHoldDC& button, engine::ScrollArea* list, SimpleFunc onTap, SimpleFunc onHold) {
    constexpr float HOLD_SECONDS = 1;
    button.SetScrollRect(list);
    button.SetOnClick(std::move(onTap));
    button.SetOnHold(std::move(onHold), HOLD_SECONDS, true);
  }

  std::pair<int, int> m_Picture;
};

}  // namespace game
