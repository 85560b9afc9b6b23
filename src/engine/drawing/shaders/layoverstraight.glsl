// Draws a picture over the old content. Its colours are not multiplied by alpha.
#shader Hidden/LayOverStraight
#blend alpha
#cull none
#depth off
#include whole
