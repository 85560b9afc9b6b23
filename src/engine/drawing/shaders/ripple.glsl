// Rings that spread on water and get softer as they grow. They only show from above: those of the rain are flat, also over a slope, and a
// camera below them would see them in the air.
#shader Tamsel/Ripple
#queue 2990
#blend alpha
#depth read
#value _Color 1 1 1 1
#include surface

varying vec2 uv;
varying vec4 color;

#vertex
void main() {
    placeVertex();
    uv = VertexUvs.xy * 2.0 - 1.0;
    color = tint * _Color;
    gl_Position = ViewProjection * vec4(place, 1);
}

#fragment
void main() {
    float far = length(uv);
    float ring = 1.5 - smoothstep(0.0, 0.16, abs(far - 0.82)) - 0.5 * smoothstep(0.0, 0.14, abs(far - 0.45));
    result = vec4(color.rgb, color.a * ring);
}
