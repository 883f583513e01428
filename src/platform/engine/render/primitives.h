#pragma once

#include "core/util/ref.h"

namespace tarvex::engine {

class Mesh;

/// Shapes that fill the cube from -0.5 to 0.5. The quad stands upright and faces -z, towards a camera that is not
/// turned; the plane lies flat and faces up; cylinder and cone stand on the y axis.
enum class Primitive { None, Quad, Plane, Cube, Sphere, Cylinder, Cone };

/// The shared mesh of a shape; empty for None.
Ref<Mesh> PrimitiveMesh(Primitive shape);

}  // namespace tarvex::engine
