/// <summary>A typed part of a def. Its authored fields are filled from the def's row.</summary>
[Authored]
public abstract class DefComponent : ComponentBase
{
    public BaseDef def { get; set; } = null!;

    public string defID => def.defID;
    public string defName => def.defName;

    public void LoadEntry(BaseDef inDef)
    {
        def = inDef;
        LoadEntry();
    }

    /// <summary>The fields are filled; other components may not know their def yet.</summary>
    public virtual void LoadEntry() { }

    /// <summary>All components of the def are ready.</summary>
    public virtual void OnLoaded() { }

    // --- Other components of the same def -----------------------------------------------------------------------

    public T? GetComponent<T>() where T : class => def.GetComponent<T>();
    public T AddComponent<T>() where T : ComponentBase, new() => def.AddComponent<T>();
    public void RemoveComponent<T>() where T : ComponentBase => def.RemoveComponent<T>();
    public void ForeachComponent<T>(Action<T> action) where T : class => def.ForeachComponent(action);
}
