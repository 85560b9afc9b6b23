// Draws a texture over the whole target, as it is.
#texture _MainTex white
#include screen

varying vec2 uv;

#vertex
void main() { uv = screenCorner() * 0.5 + 0.5; }

#fragment
void main() { result = texture(_MainTex, uv); }
