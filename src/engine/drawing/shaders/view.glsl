// What every shader knows of the picture: the same fields as ViewBlock.
layout(std140) uniform View {
    mat4 ViewProjection;
    mat4 ShadowPlace;
    vec4 Eye;           // w: the game's time
    vec4 Ahead, Right, Up;
    vec4 SunDirection;  // towards the sun; w: how dark shadows are
    vec4 SunColor;
    vec4 SkyLight, SideLight, GroundLight;
    vec4 FogColor;      // w: 0 without fog
    vec4 FogRange;      // where it begins, 1 / depth, number of lights
    vec4 LightPlaces[8], LightColors[8], LightAxes[8];
};

// Colours are stored as people see them and lit as light adds up: the square does for the curve between the two.
vec3 toLight(vec3 color) { return color * color; }

// Keeps colours rich below and rolls bright ones off softly instead of cutting them.
vec3 toScreen(vec3 light) { return sqrt(light * 2.6 / (light + 1.7)); }
