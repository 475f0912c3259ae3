// A camera with a canvas of the design's size, and parts to put on it, made by code.
#pragma once

#include <gtest/gtest.h>

#include <string>

#include "engine/host/Screen.h"
#include "engine/render/Camera.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"

namespace engine {

// Catches touches as a picture does.
class Plate : public Graphic {
 public:
  static void Describe(Description&) {}
  void Draw(DrawList&) override {}
};

// Writes down the events that it takes.
class Listener : public Component, public PointerReceiver {
 public:
  static inline std::string heard;
  static std::string Take() { return std::exchange(heard, {}); }

  std::string name;
  std::vector<PointerKind> kinds;  // none for all
  Callable<void(PointerKind, PointerEvent&)> then;

  bool Takes(PointerKind kind) const override {
    return kinds.empty() || std::ranges::find(kinds, kind) != kinds.end();
  }
  void OnPointer(PointerKind kind, PointerEvent& event) override {
    static constexpr const char* WORDS[] = {"enter", "exit",  "down",  "up",  "click",
                                            "drag",  "maybe", "begin", "end", "scroll"};
    heard += (heard.empty() ? "" : " ") + name + WORDS[static_cast<int>(kind)];
    then(kind, event);
  }
};

class StageTest : public testing::Test {
 protected:
  void SetUp() override {
    camera = Node::Create("Camera")->Add<Camera>();
    canvas = AddCanvas(camera, 0);
    Listener::Take();
    // What earlier tests left in the state of the pointer, half a double click among it.
    Run(15);
  }
  void TearDown() override {
    scenes::End();
    screen::SetSize(1334, 750);
  }

  static Ref<Node> AddCanvas(const Ref<Camera>& to, int order) {
    const Ref<Node> node = Node::CreateWithRect("Canvas");
    const Ref<Canvas> made = node->Add<Canvas>();
    made->SetCamera(to);
    made->SetOrder(order);
    return node;
  }
  // Around a point counted from the middle of the parent.
  static Ref<Node> AddPart(const Ref<Node>& parent, Vec2 place, Vec2 size, const char* name = "Part") {
    const Ref<Node> node = Node::CreateWithRect(name, parent);
    node->SetSizeDelta(size);
    node->SetAnchoredPosition(place);
    return node;
  }
  static Ref<Node> AddPlate(const Ref<Node>& parent, Vec2 place, Vec2 size, const char* name = "Plate") {
    const Ref<Node> node = AddPart(parent, place, size, name);
    node->Add<Plate>();
    return node;
  }
  static Ref<Listener> Listen(const Ref<Node>& node, std::string name = {},
                              std::vector<PointerKind> kinds = {}) {
    const Ref<Listener> listener = node->Add<Listener>();
    listener->name = std::move(name);
    listener->kinds = std::move(kinds);
    return listener;
  }

  static void Run(int frames = 1) {
    for (; frames > 0; --frames) frame::Run(1.0f / 30);
  }
  // Screen points count from the middle here, as the parts' places do.
  static Vec2 At(Vec2 place) { return screen::Size() * 0.5f + place; }
  static void Tap(Vec2 place) {
    Run(15);  // or it would pass for the second half of a double click
    pointer::FeedDown(0, At(place));
    pointer::FeedUp(0, At(place));
    Run(2);
  }

  Ref<Camera> camera;
  Ref<Node> canvas;
};

}  // namespace engine
