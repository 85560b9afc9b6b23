// Draws a picture over the old content, but only where a mask allows it. The colours of both are multiplied by alpha.
#shader Tamsel/Tamsel_Avatar_MaskedDecalBlit
#blend premultiplied
#cull none
#depth off
#texture _MainTex clear
#texture _MaskTex white
#include screen

varying vec2 uv;

#vertex
void main() { uv = screenCorner() * 0.5 + 0.5; }

#fragment
void main() { result = texture(_MainTex, uv) * texture(_MaskTex, uv).a; }
