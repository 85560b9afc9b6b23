/// <summary>Calculates gestures with two fingers.</summary>
public static class MultitouchUtil
{
    private const float MinMove = 0.00001f;

    /// <param name="delta">How much the distance between the fingers has grown, as a share of the view. Negative if they came closer.</param>
    /// <param name="position">The point halfway between the fingers.</param>
    public static void GetPinchValues(out float delta, out Vector2 position, PointerEvent? a, PointerEvent? b)
    {
        delta = 0;
        position = Vector2.Zero;
        if (a is null || b is null || !b.PressCamera.Exists() || !HaveMoved(a, b))
            return;
        var camera = a.PressCamera;
        if (!camera.Exists())
            return;
        delta = Distance(a.Position, b.Position) - Distance(Before(a), Before(b));
        position = Middle(a.Position, b.Position);

        float Distance(Vector2 from, Vector2 to) => Vector2.Distance(OnView(from), OnView(to));

        Vector2 OnView(Vector2 point)
        {
            var view = camera.ScreenToViewport(new Vector3(point, 0));
            return new Vector2(view.X, view.Y);
        }
    }

    public static void GetTwoFingerDragValues(out Vector2 delta, out Vector2 position, PointerEvent a, PointerEvent b)
    {
        position = Middle(a.Position, b.Position);
        delta = HaveMoved(a, b) ? position - Middle(Before(a), Before(b)) : Vector2.Zero;
    }

    /// <summary>How many degrees the fingers have turned around each other. Counter-clockwise is positive.</summary>
    [NotYetUsed("For things that players turn with two fingers. Two fingers only zoom so far.")]
    public static float GetRotateValues(PointerEvent a, PointerEvent b) =>
        Vector2.Distance(a.Position, b.Position) < MinMove ? 0 : Angle(a.Position, b.Position) - Angle(Before(a), Before(b));

    private static float Angle(Vector2 from, Vector2 to) =>
        MathF.Atan2(from.X * to.Y - from.Y * to.X, Vector2.Dot(from, to)) * Maths.ToDegrees;

    private static bool HaveMoved(PointerEvent a, PointerEvent b) => a.Delta.Length() >= MinMove || b.Delta.Length() >= MinMove;

    private static Vector2 Before(PointerEvent pointer) => pointer.Position - pointer.Delta;

    private static Vector2 Middle(Vector2 a, Vector2 b) => (a + b) / 2;
}
