// A picture over what is there, only where a mask covers it. Both hold colours multiplied by alpha.
#shader Tamsel/Tamsel_Avatar_MaskedDecalBlit
#blend premultiplied
#cull none
#depth off
#texture _MainTex clear
#texture _MaskTex white
#include screen

varying vec2 uv;

#vertex
void main() { uv = cover() * 0.5 + 0.5; }

#fragment
void main() { result = texture(_MainTex, uv) * texture(_MaskTex, uv).a; }
