// How the creatures that show a look learn of its changes.
public partial class ActorInfo
{
    /// <summary>A creature is bringing itself up to date with this look.</summary>
    public bool IsRefreshingDirty { get; set; }

    /// <summary>Marks a kind of change on every creature that shows this look, or takes the mark away.</summary>
    public void SetDirty(ActorInfoDirtyType inType, bool inValue)
    {
        foreach (var shown in RegisteredWorldObjects)
        {
            if (shown.Exists() && shown is ActorBase actor)
                actor.SetDirty(inType, inValue);
        }
        if (inValue)
            TellOfColor(inType);
    }

    public void SetAllDirty(bool inValue)
    {
        foreach (var shown in RegisteredWorldObjects)
        {
            if (shown.Exists() && shown is ActorBase actor)
                actor.SetAllDirty(inValue);
        }
    }
}
