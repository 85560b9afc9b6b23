// For pictures that cover the whole screen or target. The vertex shader computes the corners, so there is no mesh.
#include view
uniform samplerBuffer Materials;
flat varying int materialRow;

vec4 value(int row) { return texelFetch(Materials, materialRow + row); }
bool keyword(int bit) { return (int(value(0).x) >> bit & 1) != 0; }

#vertex
uniform int FirstInstance; // the material's first row

// One corner of a triangle that covers the whole picture. Returns its position, from -1 to 1 within the picture.
vec2 screenCorner() {
    materialRow = FirstInstance;
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 4.0 - 1.0;
    gl_Position = vec4(corner, 1, 1);
    return corner;
}

// One corner of a grid with 24 by 14 cells that covers the whole picture. Each instance is a strip of the grid.
vec2 gridCorner() {
    materialRow = FirstInstance;
    vec2 corner = vec2(gl_VertexID >> 1, gl_InstanceID + (gl_VertexID & 1)) / vec2(12, 7) - 1.0;
    gl_Position = vec4(corner, 1, 1);
    return corner;
}

#fragment
layout(location = 0) out vec4 result;
