// The lines of the overlay for developers.
#shader Hidden/Sketch
#blend alpha
#cull none
#depth off
#include view

varying vec4 color;

#vertex
layout(location = 0) in vec3 VertexPlace;
layout(location = 3) in vec4 VertexColor;

void main() {
    color = VertexColor;
    gl_Position = ViewProjection * vec4(VertexPlace, 1);
}

#fragment
layout(location = 0) out vec4 result;

void main() { result = color; }
