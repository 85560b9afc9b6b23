// The dark line around a thing: its own shape, a little larger and seen from inside.
#shader Hidden/Outline
#queue 2060
#cull front
#value _Color 0.12 0.14 0.25 1
#value _Width 0.012
#include surface

#vertex
void main() {
    stand();
    float distance = max(dot(place - Eye.xyz, Ahead.xyz), 0.1);
    put(place + normal * _Width * min(distance * 0.5, 3.0));
}

#fragment
void main() { result = vec4(_Color.rgb, 1); }
