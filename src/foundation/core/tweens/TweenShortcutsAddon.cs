/// <summary>Ready-made animations.</summary>
[NotYetUsed("For things that rock. None does so far.")]
public static class TweenShortcutsAddon
{
    /// <summary>Tilts to one side, swings to the other in two thirds of the time, and comes to rest.</summary>
    public static Sequence DoRock(this Transform? transform, float zAngle, float duration, bool startLeft)
    {
        var sequence = Tweens.Sequence(transform);
        if (!transform.Exists())
        {
            Dbg.LogError("Transform target is NULL");
            return sequence;
        }
        var tilt = new Vector3(0, 0, startLeft ? MathF.Abs(zAngle) : -MathF.Abs(zAngle));
        transform.LocalAngles = tilt;
        return sequence
            .Append(transform.TweenLocalRotation(-tilt, duration * 2 / 3))
            .Append(transform.TweenLocalRotation(Vector3.Zero, duration / 3));
    }
}
