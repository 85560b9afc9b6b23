// From a value of the depth picture to the distance ahead. Right.w and Up.w hold the near and the far plane.
float distanceAt(float depth) {
    return Right.w * Up.w / (Up.w - depth * (Up.w - Right.w));
}
