/// <summary>Mirrors what a service knows. It is dirty, and must ask again, at first and after every lost link.</summary>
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

    /// <returns>Whether it was dirty.</returns>
    public bool SetClean()
    {
        bool was = _dirty;
        _dirty = false;
        return was;
    }

    /// <returns>Whether it was clean.</returns>
    public bool SetDirty()
    {
        bool was = _dirty;
        _dirty = true;
        return !was;
    }
}

public class RaridarodService : PersistentService<RaridarodService>;
