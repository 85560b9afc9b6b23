// Converts a value of the depth buffer to the distance from the camera. Right.w and Up.w are the near and the far plane.
float distanceAt(float depth) {
    return Right.w * Up.w / (Up.w - depth * (Up.w - Right.w));
}
