// Scenes: what is loaded by name and replaces everything but the objects marked to be kept.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callable.h"
#include "engine/scene/Node.h"

namespace engine::scenes {

// Orders a scene: its template is "Scene/NAME". It is loaded at the end of the frame; of two orders the later
// counts. The running scene may be ordered too and starts afresh. An order given while a scene is being
// created is carried out at once, and nothing of the half-made one is ever called. The same silence falls
// when a creation callback orders a scene while no object is kept: the application has no root object then.
void Load(std::string name);
// Beside the loaded one; ends with it.
void LoadBeside(std::string name);
void Unload(std::string_view name);
const std::string& Current();
bool IsOrdered();
// Ends everything, kept objects included: for the host when it closes, and between tests.
void End();

// Survives scene changes with all below it, its routines and half-way fades.
void KeepAcrossScenes(Node* node);

// Loaded nodes at the top, kept ones included.
std::vector<Ref<Node>> Tops();
// By name, or by a path that begins anywhere: shown parts of the asking screen, its hidden parts, shown parts
// of others.
Ref<Node> FindAnywhere(std::string_view path, const Node* asking = nullptr);

// All components of a kind in the loaded scenes, in the order of the tree; those made in this call included.
template <class T>
std::vector<Ref<T>> All(bool withInactive = false) {
  std::vector<Ref<T>> found;
  for (const Ref<Node>& top : Tops()) {
    for (Ref<T>& one : top->GetAllBelow<T>(withInactive)) found.push_back(one);
  }
  return found;
}

}  // namespace engine::scenes
