/// <summary>A managed behaviour that exists once at a time and is reached through <see cref="instance"/>.</summary>
public abstract class SingletonManagedBehaviour<T> : ManagedBehaviour where T : SingletonManagedBehaviour<T>
{
    protected static T? _instance;

    public static T? instance => _instance.OrNull();

    protected override void SetInstanceInternal() => _instance = (T)this;

    protected override void UnsetInstanceInternal()
    {
        // A newer one may have taken its place.
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }
}
