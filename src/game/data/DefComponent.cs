/// <summary>A typed part of a def.</summary>
public abstract partial class DefComponent : ComponentBase
{
    [Runtime] public BaseDef? def;

    /// <summary>The first component of a class on the same def.</summary>
    public T? GetComponent<T>() where T : class => null;

    protected virtual void LoadEntry() { }

    protected virtual void OnLoaded() { }
}
