// The soft shadow on the ground below a creature.
#shader Hidden/ContactShadow
#queue 2440
#blend alpha
#cull none
#depth read
#global _Vk_Global_Shadow_Color 0.1 0.14 0.26 0.4
#include surface

varying vec3 at; // xy: position in the square; z: how dark

#vertex
void main() {
    placeVertex();
    at = vec3(VertexUvs.xy * 2.0 - 1.0, tint.a);
    setPosition(place);
}

#fragment
void main() {
    float edge = max(1.0 - dot(at.xy, at.xy), 0.0);
    result = vec4(_Vk_Global_Shadow_Color.rgb, _Vk_Global_Shadow_Color.a * at.z * edge * edge);
}
