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
    // Paving, carpets and other thin things have no colliders, so they can lie above the place. The shadow is seen through them.
    // Green is less than 1 for small things, whose shadows lie closer to the ground.
    vec3 towardsEye = (Eye.xyz - place) * tint.g;
    vec4 nearer = ViewProjection * vec4(place + towardsEye * (0.02 + 0.08 / max(length(towardsEye), 1.0)), 1);
    gl_Position.z = nearer.z / nearer.w * gl_Position.w;
}

#fragment
void main() {
    // Darkest below the body, and soft at the edge. The colour's own strength suits shadows of whole trees. These small ones need more.
    float dark = smoothstep(0.0, 0.8, 1.0 - dot(at.xy, at.xy));
    result = vec4(_Vk_Global_Shadow_Color.rgb, min(_Vk_Global_Shadow_Color.a * 1.5, 1.0) * at.z * dark);
}
