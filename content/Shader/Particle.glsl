// Particles of one tint.
plain until changed;
property vec4 _TintColor = 1 1 1 1;

vec4 Paint() { return Main() * vec4(_TintColor.rgb * _TintColor.a, _TintColor.a) * Tint; }
