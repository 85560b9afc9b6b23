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
    vec2 corner = VertexUvs.xy;
    // White is the whole square, with less green if it lies closer to the ground than usual. Black is a triangle of a BentShadow: its third
    // axis has the places of its corners in the square.
    bool isBent = tint.r < 0.5;
    if (isBent) {
        int row = (FirstInstance + gl_InstanceID) * 4 + (corner.x > 0.5 ? 1 : corner.y > 0.5 ? 2 : 0);
        int both = int(abs(texelFetch(Instances, row).z) + 0.5);
        corner = vec2(both >> 10, both & 1023) / 1000.0;
    }
    at = vec3(corner * 2.0 - 1.0, tint.a);
    setPosition(place);
    // Paving, carpets and other thin things have no colliders, so they can lie above the place. The shadow is seen through them. The parts of
    // bent shadows on lower ground must not be seen through the edges of steps.
    vec3 towardsEye = (Eye.xyz - place) * (isBent ? 0.2 : tint.g);
    vec4 nearer = ViewProjection * vec4(place + towardsEye * (0.02 + 0.08 / max(length(towardsEye), 1.0)), 1);
    gl_Position.z = nearer.z / nearer.w * gl_Position.w;
}

#fragment
void main() {
    // Darkest below the body, and soft at the edge. The colour's own strength suits shadows of whole trees. These small ones need more.
    float dark = smoothstep(0.0, 0.8, 1.0 - dot(at.xy, at.xy));
    result = vec4(_Vk_Global_Shadow_Color.rgb, min(_Vk_Global_Shadow_Color.a * 1.5, 1.0) * at.z * dark);
}
