// Draws a picture over the old content. Its colours are not multiplied by alpha.
#shader Hidden/LayOverStraight
#blend alpha
#cull none
#depth off
#texture _MainTex white
#include screen

varying vec2 uv;

#vertex
void main() { uv = screenCorner() * 0.5 + 0.5; }

#fragment
void main() { result = texture(_MainTex, uv); }
