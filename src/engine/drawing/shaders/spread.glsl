// Adds a small, soft picture to a large one. Used for the glow around bright objects.
#shader Hidden/Spread
#blend add
#cull none
#depth off
#texture _MainTex black
#value _Share 0.1
#include screen

varying vec2 uv;

#vertex
void main() { uv = screenCorner() * 0.5 + 0.5; }

#fragment
void main() {
    vec2 size = 1.0 / vec2(textureSize(_MainTex, 0));
    vec3 soft = texture(_MainTex, uv).rgb * 2.0 + texture(_MainTex, uv + size * vec2(1, 0)).rgb + texture(_MainTex, uv - size * vec2(1, 0)).rgb
        + texture(_MainTex, uv + size * vec2(0, 1)).rgb + texture(_MainTex, uv - size * vec2(0, 1)).rgb;
    result = vec4(soft / 6.0 * _Share, 1);
}
