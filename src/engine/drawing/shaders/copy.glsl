// Replaces the old content by a picture.
#shader Hidden/Copy
#blend none
#cull none
#depth off
#include whole
