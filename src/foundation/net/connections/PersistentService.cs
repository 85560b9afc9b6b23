/// <summary>
/// Keeps a copy of a service's data. The data is dirty at first and after every lost connection: it must then be requested
/// again.
/// </summary>
[NotYetUsed("For services whose data is only kept and shown. The managers keep the data of all services so far.")]
public abstract class PersistentService<T> : SingletonManagedBehaviour<T> where T : PersistentService<T>
{
    private bool _dirty;

    protected override void SetInstanceInternal()
    {
        base.SetInstanceInternal();
        _dirty = true;
        CoreMessageManager.AddListener<ChatConnectionLostMessage>(OnConnectionLost);
        CoreMessageManager.AddListener<VoiceChatConnectionLostMessage>(OnConnectionLost);
    }

    protected override void UnsetInstanceInternal()
    {
        CoreMessageManager.RemoveListener<ChatConnectionLostMessage>(OnConnectionLost);
        CoreMessageManager.RemoveListener<VoiceChatConnectionLostMessage>(OnConnectionLost);
        base.UnsetInstanceInternal();
    }

    private void OnConnectionLost(PersistentServiceConnectionLostMessage message) => _dirty = true;

    /// <returns>True if the data was dirty before.</returns>
    public bool SetClean()
    {
        bool wasDirty = _dirty;
        _dirty = false;
        return wasDirty;
    }

    /// <returns>True if the data was clean before.</returns>
    public bool SetDirty()
    {
        bool wasDirty = _dirty;
        _dirty = true;
        return !wasDirty;
    }
}

[NotYetUsed("See PersistentService.")]
public class RaridarodService : PersistentService<RaridarodService>;
