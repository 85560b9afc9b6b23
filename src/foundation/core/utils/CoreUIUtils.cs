/// <summary>Plays groups of tweens in the interface.</summary>
public static class CoreUIUtils
{
    /// <summary>Plays all tweens with the same id.</summary>
    /// <param name="startOver">If true, rewinds them first, including their delays.</param>
    /// <param name="instant">If true, jumps to their end at once.</param>
    /// <param name="root">If set, plays only the tweens of this object and everything below it.</param>
    public static void PlayTweenGroup(string id, bool forward = true, bool startOver = false, bool instant = false, SceneObject? root = null)
    {
        var group = Tweens.WithId(id);
        if (root.Exists())
            group = group.In(root);
        if (startOver)
            group.Rewind();
        if (forward)
            group.PlayForward();
        else
            group.PlayBackwards();
        if (instant)
            group.Complete();
    }
}
