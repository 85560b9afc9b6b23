// Converts hue, saturation and value, each from 0 to 1, to red, green and blue.
vec3 fromHsv(vec3 hsv) {
    vec3 sector = abs(fract(hsv.x + vec3(0.0, 2.0 / 3.0, 1.0 / 3.0)) * 6.0 - 3.0) - 1.0;
    return hsv.z * mix(vec3(1), clamp(sector, 0.0, 1.0), hsv.y);
}

// A colour with which things are dyed. W is 1 for a dye that shines by itself: its last component is 2.
vec4 dyeFrom(vec4 hsv) { return vec4(fromHsv(hsv.xyz), hsv.w > 1.5); }
