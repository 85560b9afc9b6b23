// Objects that ignore all light. Transparent parts of their texture become holes.
#shader Tamsel/Unlit Cutout World
#queue 2300
#cull none
#texture _MainTex white
#value _Cutoff 0.5
#value _Color 1 1 1 1
#include surface

varying vec2 uv;
varying vec4 color; // w: how much fog

#vertex
void main() {
    placeVertex();
    uv = VertexUvs.xy * place_MainTex.xy + place_MainTex.zw;
    color = vec4(tint.rgb * _Color.rgb, fogAtPlace());
    setPosition(place);
}

#fragment
void main() {
    vec4 shown = picture(_MainTex, uv);
    if (shown.a < _Cutoff)
        discard;
    result = vec4(mix(shown.rgb * color.rgb, FogColor.rgb, color.w), 1);
}
