// Changes tint, saturation and contrast of a finished picture.
#shader Hidden/Grade
#blend none
#cull none
#depth off
#texture _MainTex black
#value _Color 1 1 1 1
#value _Mood 1 1 0 0
#include screen

varying vec2 uv;

#vertex
void main() { uv = screenCorner() * 0.5 + 0.5; }

#fragment
void main() {
    vec4 seen = texture(_MainTex, uv);
    vec3 color = seen.rgb * _Color.rgb;
    color = mix(vec3(dot(color, vec3(0.3, 0.59, 0.11))), color, _Mood.x);
    result = vec4((color - 0.5) * _Mood.y + 0.5, seen.a);
}
