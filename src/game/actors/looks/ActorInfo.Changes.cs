// Tells creatures which parts of their look have changed.
public partial class ActorInfo
{
    /// <summary>Whether a creature is just updating itself to this look.</summary>
    public bool IsRefreshingDirty { get; set; }

    /// <summary>Sets a type of change on all creatures with this look, or clears it.</summary>
    public void SetDirty(ActorInfoDirtyType inType, bool inValue)
    {
        foreach (var shown in RegisteredWorldObjects)
        {
            if (shown.Exists() && shown is ActorBase actor)
                actor.SetDirty(inType, inValue);
        }
        if (inValue)
            NotifyColorListeners(inType);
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
