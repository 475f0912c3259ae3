#pragma once

#include "engine/render/Renderable.h"

namespace engine {

// Cuts a mesh of quads (Mesh::AddQuad) to what lies between two world places on the x axis.
void ClipAcross(Mesh& mesh, const Matrix& toWorld, float least, float most);

}  // namespace engine
