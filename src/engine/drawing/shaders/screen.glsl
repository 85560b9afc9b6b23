// A triangle that covers the whole picture, at its far end.
#include view
uniform samplerBuffer Materials;
flat varying int materialRow;

vec4 value(int row) { return texelFetch(Materials, materialRow + row); }
bool keyword(int bit) { return (int(value(0).x) >> bit & 1) != 0; }

#vertex
uniform int FirstInstance; // the material's row

// Gives the corner, from -1 to 1 within the picture.
vec2 cover() {
    materialRow = FirstInstance;
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 4.0 - 1.0;
    gl_Position = vec4(corner, 1, 1);
    return corner;
}

// One knot of a net of 24 by 14 cells over the picture, a strip for each instance.
vec2 knot() {
    materialRow = FirstInstance;
    vec2 corner = vec2(gl_VertexID >> 1, gl_InstanceID + (gl_VertexID & 1)) / vec2(12, 7) - 1.0;
    gl_Position = vec4(corner, 1, 1);
    return corner;
}

#fragment
layout(location = 0) out vec4 result;
