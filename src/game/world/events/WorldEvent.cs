/// <summary>Tells objects of a level that something has happened. The receivers look at the parameters to see whether it concerns them.</summary>
public class WorldEventMessage(object[]? inParams) : Message
{
    public readonly object[]? m_params = inParams;
}

/// <summary>Sends events to all <see cref="WorldEvent"/> components of a level.</summary>
public static class TempWorldEvent
{
    public static void SendEvent(params object[] inParams) => CoreMessageManager.SendMessage(new WorldEventMessage(inParams));
}

/// <summary>Base of components that react to events of their level, such as a bridge that rises after a won game.</summary>
public class WorldEvent : ManagedBehaviour
{
    /// <summary>The event to which the component reacts.</summary>
    [Authored] protected int _id;

    protected override void MStart()
    {
        base.MStart();
        this.Listen<WorldEventMessage>(OnWorldEvent);
    }

    protected virtual void OnWorldEvent(WorldEventMessage inWorldEventMessage) { }
}
