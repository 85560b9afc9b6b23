// Blends from one picture to another.
#shader Hidden/CrossfadeCamera
#cull none
#depth off
#texture _MainTex black
#texture _CrossfadeTexture black
#value _Alpha 0
#include screen

varying vec2 uv;

#vertex
void main() { uv = screenCorner() * 0.5 + 0.5; }

#fragment
void main() { result = mix(texture(_MainTex, uv), texture(_CrossfadeTexture, uv), _Alpha); }
