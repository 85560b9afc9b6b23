public static class CoreUIUtils
{
    /// <summary>Plays all tweens of an id.</summary>
    /// <param name="startOver">From their start, delays included.</param>
    /// <param name="instant">Shows their end at once.</param>
    public static void PlayTweenGroup(string id, bool forward = true, bool startOver = false, bool instant = false)
    {
        var group = Tweens.WithId(id);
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
