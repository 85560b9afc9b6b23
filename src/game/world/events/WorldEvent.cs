/// <summary>Something has happened in a level. Whoever is meant knows by what it carries.</summary>
public class WorldEventMessage(object[]? inParams) : Message
{
    public readonly object[]? m_params = inParams;
}

/// <summary>Tells the things in a level of something, without knowing them.</summary>
public static class TempWorldEvent
{
    public static void SendEvent(params object[] inParams) => CoreMessageManager.SendMessage(new WorldEventMessage(inParams));
}

/// <summary>A thing in a level that hears of what happens there.</summary>
public class WorldEvent : ManagedBehaviour
{
    /// <summary>What it answers to.</summary>
    [Authored] protected int _id;

    protected override void MStart()
    {
        base.MStart();
        CoreMessageManager.AddListener<WorldEventMessage>(OnWorldEvent);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        CoreMessageManager.RemoveListener<WorldEventMessage>(OnWorldEvent);
    }

    protected virtual void OnWorldEvent(WorldEventMessage inWorldEventMessage) { }
}
