// Blurs everything that is too far away from the distance in focus.
#shader Hidden/Focus
#blend none
#cull none
#depth off
#texture _MainTex black
#texture _Depth depth
#value _Focus 10 12 1000 0
#include screen
#include distance

varying vec2 uv;

#vertex
void main() { uv = screenCorner() * 0.5 + 0.5; }

#fragment
void main() {
    float away = abs(min(distanceAt(texture(_Depth, uv).r), _Focus.z) - _Focus.x) - _Focus.y;
    vec2 size = clamp(away / (_Focus.y * 2.0), 0.0, 1.0) * 3.0 / vec2(textureSize(_MainTex, 0));
    vec4 seen = texture(_MainTex, uv);
    for (int i = 0; i < 8; i++) {
        float turn = float(i) * 0.7854;
        seen += texture(_MainTex, uv + size * vec2(cos(turn), sin(turn)) * (i % 2 == 0 ? 1.0 : 0.6));
    }
    result = seen / 9.0;
}
