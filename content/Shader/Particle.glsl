// Particles. A texture set here is drawn in place of the system's picture.
property texture _MainTex = clear;
property vec4 _TintColor = 1 1 1 1;
vec4 Paint() { return texture(Picture, Place) * Tint * vec4(_TintColor.rgb * _TintColor.a, _TintColor.a); }
