// A picture in place of what was there.
#shader Hidden/Copy
#blend none
#cull none
#depth off
#texture _MainTex white
#include screen

varying vec2 uv;

#vertex
void main() { uv = cover() * 0.5 + 0.5; }

#fragment
void main() { result = texture(_MainTex, uv); }
