// What swims just below the water, such as fish. The water hides what is deeper than a few steps, and would hide them, too. So they are
// drawn over it, in colours that the water dims. _Below is how deep their objects are, and a little more.
#shader Tamsel/Sunken
#queue 2452
#value _Color 1 1 1 1
#value _WaterColor 0.24 0.62 0.76 0.18
#value _Below 0.137
#include surface
#include light

#vertex
void main() {
    placeVertex();
    light(tint.rgb * _Color.rgb, VertexUvs.xy);
    setPosition(place);
    // It counts as being right above the surface, as seen from the camera. So leaves on the water still cover it. Not quite the whole way,
    // or all parts of a fish would have the same depth.
    vec3 towards = Eye.xyz - place;
    float share = towards.y > 0.01 ? (origin.y + _Below - place.y) / towards.y : 0.0;
    vec4 surface = ViewProjection * vec4(place + towards * clamp(share * 0.96, 0.0, 0.9), 1);
    gl_Position.z = surface.z / surface.w * gl_Position.w;
}

#fragment
void main() {
    result = vec4(mix(lit(vec3(1)), _WaterColor.rgb, _WaterColor.a), 1);
}
