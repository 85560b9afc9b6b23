// A picture over what is there.
#shader Hidden/LayOverStraight
#blend alpha
#cull none
#depth off
#texture _MainTex white
#include screen

varying vec2 uv;

#vertex
void main() { uv = cover() * 0.5 + 0.5; }

#fragment
void main() { result = texture(_MainTex, uv); }
