/// <summary>
/// Names the key scheme for gliding, with a text for display that throws for any value but
/// DoubleTapJump.
/// </summary>
public enum GlidingControlsType { DoubleTapJump = 3 }

[NotYetUsed("For settings with a choice of controls. There is only one kind so far.")]
public static class GlidingControlsTypeExtensions
{
    public static string GetUserFriendlyName(this GlidingControlsType it) =>
        it == GlidingControlsType.DoubleTapJump ? "Double Tap Jump" : throw new NotSupportedException($"{it}");
}
