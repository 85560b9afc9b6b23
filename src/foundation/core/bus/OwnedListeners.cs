/// <summary>
/// Ends the listeners of an object's components when the object is destroyed. <see cref="OwnedListenerExtensions.Listen{T}"/> adds it.
/// </summary>
public class OwnedListeners : Component
{
    private readonly List<Action> _removals = [];

    internal void Add<T>(string eventID, Action<T> callback, string tag) where T : class, IMessage
    {
        CoreMessageManager.AddListener(eventID, callback, tag);
        _removals.Add(() => CoreMessageManager.RemoveListener(eventID, callback, tag));
    }

    protected override void OnDestroy()
    {
        foreach (var remove in _removals)
            remove();
        _removals.Clear();
    }
}

public static class OwnedListenerExtensions
{
    /// <summary>Hears messages of a class until the component's object is destroyed.</summary>
    public static void Listen<T>(this Component owner, Action<T> callback, string tag = "") where T : class, IMessage =>
        owner.Listen(typeof(T).FullName!, callback, tag);

    /// <summary>Hears messages with a key until the component's object is destroyed.</summary>
    public static void Listen<T>(this Component owner, string eventID, Action<T> callback, string tag = "") where T : class, IMessage =>
        owner.SceneObject.GetOrAdd<OwnedListeners>().Add(eventID, callback, tag);
}
