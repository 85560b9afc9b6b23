// Keeps only the parts that are brighter than the threshold, and softens them.
#shader Hidden/Bright
#blend none
#cull none
#depth off
#texture _MainTex black
#value _Threshold 0.8
#include screen

varying vec2 uv;

#vertex
void main() { uv = screenCorner() * 0.5 + 0.5; }

#fragment
void main() {
    vec2 size = 1.5 / vec2(textureSize(_MainTex, 0));
    vec3 seen = (texture(_MainTex, uv + size * vec2(-1, 1)).rgb + texture(_MainTex, uv + size).rgb
        + texture(_MainTex, uv - size).rgb + texture(_MainTex, uv + size * vec2(1, -1)).rgb) * 0.25;
    float light = max(seen.r, max(seen.g, seen.b));
    result = vec4(seen * clamp((light - _Threshold) / max(1.0 - _Threshold, 0.05), 0.0, 1.0), 0);
}
