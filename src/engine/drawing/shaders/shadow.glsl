// Only the shapes, for shadow maps.
#shader Hidden/Shadow
#cull front
#include surface

#vertex
void main() {
    stand();
    gl_Position = ViewProjection * vec4(place, 1);
}

#fragment
void main() { }
