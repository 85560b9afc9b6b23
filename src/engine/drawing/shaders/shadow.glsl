// Draws only the shapes of objects, for shadow maps.
#shader Hidden/Shadow
#cull front
#include surface

#vertex
void main() {
    placeVertex();
    gl_Position = ViewProjection * vec4(place, 1);
}

#fragment
void main() { }
