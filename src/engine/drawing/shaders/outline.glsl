// The dark outline of an object. It is the object's own shape, slightly enlarged, with only its back sides visible.
#shader Hidden/Outline
#queue 2060
#cull front
#value _Color 0.12 0.14 0.25 1
#value _Width 0.012
#include surface

#vertex
void main() {
    placeVertex();
    float distance = max(dot(place - Eye.xyz, Ahead.xyz), 0.1);
    setPosition(place + normal * _Width * min(distance * 0.5, 3.0));
}

#fragment
void main() { result = vec4(_Color.rgb, 1); }
