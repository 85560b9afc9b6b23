// What swims just below the water, such as fish. The water hides what is deeper than a few steps, and would hide them, too. So they are
// drawn over it, in colours that the water dims: more where they are deeper. _Below is how deep their objects are, and a little more.
#shader Tamsel/Sunken
#queue 2452
#value _Color 1 1 1 1
#value _WaterColor 0.27 0.63 0.79 1
#value _Below 0.137
#include surface
#include light

varying vec4 water;  // its colour, darker at night, and how much of it lies above the place

#vertex
void main() {
    placeVertex();
    light(tint.rgb * _Color.rgb, VertexUvs.xy);
    float depth = origin.y + _Below - place.y;
    float day = min(dot(SkyLight.rgb, vec3(0.3, 0.59, 0.11)) * 4.0, 1.0);
    water = vec4(_WaterColor.rgb * day, clamp(0.3 + depth * 1.5, 0.38, 0.75));
    // Water bends the light, so that things in it look flatter, most of all from a low angle. Otherwise fish would seem to lie on their side.
    float steep = max(normalize(Eye.xyz - place).y, 0.0);
    float seenDepth = depth * steep * inversesqrt(0.77 + steep * steep);
    place.y += depth - seenDepth;
    setPosition(place);
    // It counts as being right above the surface, as seen from the camera. So leaves on the water still cover it. Not quite the whole way,
    // or all parts of a fish would have the same depth.
    vec3 towards = Eye.xyz - place;
    float share = towards.y > 0.01 ? (seenDepth - 0.04 * depth) / towards.y : 0.0;
    vec4 surface = ViewProjection * vec4(place + towards * clamp(share, 0.0, 0.9), 1);
    gl_Position.z = surface.z / surface.w * gl_Position.w;
}

#fragment
void main() {
    result = vec4(mix(lit(vec3(1)), water.rgb, water.a), 1);
}
