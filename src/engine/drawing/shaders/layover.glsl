// Draws a picture over the old content. Its colours are already multiplied by alpha.
#shader Hidden/LayOver
#blend premultiplied
#cull none
#depth off
#include whole
