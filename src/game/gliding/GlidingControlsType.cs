public enum GlidingControlsType { DoubleTapJump = 3 }

public static class GlidingControlsTypeExtensions
{
    public static string GetUserFriendlyName(this GlidingControlsType it) =>
        it == GlidingControlsType.DoubleTapJump ? "Double Tap Jump" : throw new NotSupportedException($"{it}");
}
