// How a creature and all that it wears fade near the camera. 1 lets other creatures fade, 2 the player's own. -1 keeps a creature whole.
#value _FadesNear 0
#global _CreatureFade_Distances 1.2 1.7

#vertex
#ifdef FADES
// The visible share of the creature, after setPosition(). Other creatures fade where they would hide the player's own, as the camera says.
// Distances are measured along the ground, so that a creature's head fades together with its feet. The third of the
// _CreatureFade_Distances says how much of the player's own creature is gone, from 0 to 1.
float creatureShare() {
    vec2 level = fadePlace.xz;
    if (_FadesNear < 1.5) {
        // Other creatures fade as a whole. Otherwise a horn or a tail would stay alone.
        int row = (FirstInstance + gl_InstanceID) * 4;
        level = vec2(texelFetch(Instances, row).w, texelFetch(Instances, row + 2).w) - Eye.xz;
    }
    float shown = (length(level) - _CreatureFade_Distances.x) / (_CreatureFade_Distances.y - _CreatureFade_Distances.x);
    if (_FadesNear > 1.5)
        shown = min(shown, 1.0 - _CreatureFade_Distances.z);
    return clamp(shown, 0.0, 2.0);
}
#endif
