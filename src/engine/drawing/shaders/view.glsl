// Data about the picture for all shaders. Must match ViewBlock.
layout(std140) uniform View {
    mat4 ViewProjection;
    mat4 ShadowPlace;
    vec4 Eye;           // position of the camera; w: game time
    vec4 Ahead, Right, Up;
    vec4 SunDirection;  // towards the sun; w: how far from surfaces the shadow map is read
    vec4 SunColor;
    vec4 SkyLight, SideLight, GroundLight;
    vec4 FogColor;      // w: 1 with fog, 0 without
    vec4 FogRange;      // where the fog begins, 1 / its depth, number of lamps
    vec4 LightPlaces[32], LightColors[32], LightAxes[32];
};

// Colours are stored as they look on the screen. Before light is added up, they must be converted to linear light. Squaring
// them is close enough.
vec3 toLight(vec3 color) { return color * color; }

// Converts light to screen colours. Bright tones are compressed softly instead of being cut off.
vec3 toScreen(vec3 light) { return sqrt(light * 2.6 / (light + 1.7)); }
