// Converts hue, saturation and value, each from 0 to 1, to red, green and blue.
vec3 fromHsv(vec3 hsv) {
    vec3 sector = abs(fract(hsv.x + vec3(0.0, 2.0 / 3.0, 1.0 / 3.0)) * 6.0 - 3.0) - 1.0;
    return hsv.z * mix(vec3(1), clamp(sector, 0.0, 1.0), hsv.y);
}
