/// <summary>A managed behaviour of which there is one at a time.</summary>
public abstract class SingletonManagedBehaviour<T> : ManagedBehaviour where T : SingletonManagedBehaviour<T>
{
    protected static T? _instance;

    public static T? instance => _instance.OrNull();

    protected override void SetInstanceInternal() => _instance = (T)this;

    protected override void UnsetInstanceInternal() => _instance = null;
}
