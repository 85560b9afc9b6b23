// Rings that spread on water and get softer as they grow. They are only drawn from above: where the rain falls on a slope, some of its rings
// are in the air, and a camera further down would see them there.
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
