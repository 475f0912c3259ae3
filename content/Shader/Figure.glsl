shrinks pictures;
// Skeletons. The texture that a figure wears instead of its sheet's own, and how far from the world's middle it is cut
// at the left and the right (-1: not at all), are read when its mesh is built.
property float _ClippingLeft = -1;
property float _ClippingRight = -1;
vec4 Paint() { return texture(Picture, Place) * Tint; }
