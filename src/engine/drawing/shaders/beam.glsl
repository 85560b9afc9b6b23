// Beams of light between trees. Their texture coordinates run from -1 to 1 across the beam, and from -0.5 to 0.5 along it.
#shader Tamsel/Beam
#queue 2620
#blend alpha
#cull none
#depth read
#value _Color 1 0.96 0.66 0.27
#include surface

varying vec3 at; // xy: position in the beam; z: how visible it is from here

#vertex
void main() {
    placeVertex();
    // A beam that is seen from its narrow side is invisible.
    float faces = abs(dot(normal, normalize(Eye.xyz - place)));
    at = vec3(VertexUvs.xy, faces * (1.0 - fogAtPlace()));
    setPosition(place);
}

#fragment
void main() {
    float across = 1.0 - at.x * at.x, along = 1.0 - 4.0 * at.y * at.y;
    // Close to the camera, a beam disappears. Otherwise it would veil a large part of the picture. Its corners are too far apart to say that.
    float away = clamp(0.14 / gl_FragCoord.w - 0.56, 0.0, 1.0);
    result = vec4(_Color.rgb, _Color.a * across * across * along * at.z * away);
}
