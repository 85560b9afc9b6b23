// Beams of light between trees. Their texture coordinates run from -1 to 1 across the beam, and from -0.5 to 0.5 along it.
#shader Tamsel/Beam
#queue 2620
#blend alpha
#cull none
#depth read
#value _Color 1 0.96 0.66 0.27
// How wide the beam is at its middle, as a share of its full width. The beam of a lighthouse begins there, and must fit through the lamp room.
#value _Start 1
#include surface

varying vec4 at; // xy: position in the beam; z: how visible it is from here

#vertex
void main() {
    placeVertex();
    vec3 towards = Eye.xyz - place;
    float away = length(towards);
    // A beam that is seen from its narrow side is invisible, and so is one very near to the camera.
    float faces = abs(dot(normal, towards / away));
    at = vec4(VertexUvs.xy, faces * clamp((away - 2.0) * 0.14, 0.0, 1.0) * (1.0 - fogAtPlace()), 0);
    setPosition(place);
}

#fragment
void main() {
    float width = mix(_Start, 1.0, min(abs(at.y) * 12.0, 1.0));
    float across = max(0.0, 1.0 - at.x * at.x / (width * width)), along = 1.0 - 4.0 * at.y * at.y;
    result = vec4(_Color.rgb, _Color.a * across * across * along * at.z);
}
