// The ground of a land: grass with a clear edge, and path, sand or rock below it. It does not become transparent near the camera.
// Vertices have the colour of the grass. Their texture coordinates are the colour of the bare ground, and the distance in metres to
// the edge of the grass.
#shader Tamsel/Ground
#queue 2100
#texture _Turf turf
#value _Color 1 1 1 1
#include surface
#define SOFT_SHADOWS
#include light

varying vec4 turf; // the colour of the grass; w: distance to its edge
varying vec3 bare;

#vertex
void main() {
    placeVertex();
    // The ground casts no shadow, so shadows can begin right at the feet of things.
    shadowLift = 0.03;
    // The light falls on white. Pixels decide which colour the ground has.
    light(vec3(1), place.xz / 6.0);
    turf = vec4(surfaceColor(tint.rgb * _Color.rgb), VertexUvs.w);
    bare = surfaceColor(VertexUvs.xyz * _Color.rgb);
    setPosition(place);
}

#fragment
void main() {
    vec3 look = texture(_Turf, uv).rgb; // blades of grass, shape of the edge, grains of the bare ground
    float edge = turf.w + (look.g - 0.5) * 1.2;
    // Under the edge of the turf lies a thin dark seam.
    float grass = smoothstep(0.0, 0.07, edge), seam = smoothstep(-0.16, 0.0, edge) * 0.3;
    vec3 color = mix(bare * (0.88 + look.b * 0.24 - seam), turf.rgb * (0.62 + look.r * 0.76), grass);
    result = vec4(litSurface(color), 1);
}
