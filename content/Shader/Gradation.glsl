// A picture that fades out towards its foot: whole down to the boundary, gone after the degree, both in tenths of its
// height.
property float _GradationBoundary = 10;
property float _GradationDegree = 1;

vec4 Paint() {
  float depth = (1.0 - Place.y) * 10.0 - _GradationBoundary;
  return Main() * Tint * clamp(1.0 - depth / max(_GradationDegree, 0.001), 0.0, 1.0);
}
