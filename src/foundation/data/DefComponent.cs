/// <summary>
/// A part of a def, such as its price or its picture. The authored fields are filled from the def's row. Like defs, components are equal
/// to their copies from an earlier reading of the chart. Each level reads the charts again, but looks and items keep their components.
/// </summary>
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

    /// <summary>
    /// Called when the fields are filled. Other components may not know their def yet: look for them in <see cref="OnLoaded"/>.
    /// </summary>
    public virtual void LoadEntry() { }

    /// <summary>Called when all components of the def are ready.</summary>
    public virtual void OnLoaded() { }

    public T? GetComponent<T>() where T : class => def.GetComponent<T>();

    [NotYetUsed("For tools that make definitions. The game only reads them.")]
    public T AddComponent<T>() where T : ComponentBase, new() => def.AddComponent<T>();

    [NotYetUsed("For tools that change definitions. The game only reads them.")]
    public void RemoveComponent<T>() where T : ComponentBase => def.RemoveComponent<T>();

    [NotYetUsed("Ask the definition itself: def.ForeachComponent.")]
    public void ForeachComponent<T>(Action<T> action) where T : class => def.ForeachComponent(action);

    /// <summary>A def can have several components of one class. These are different from each other.</summary>
    public override bool Equals(object? other) => ReferenceEquals(this, other)
        || (other is DefComponent component && component.GetType() == GetType() && !ReferenceEquals(component.def, def) && component.def == def);

    public override int GetHashCode() => defID.GetHashCode();
    public static bool operator ==(DefComponent? a, DefComponent? b) => a is null ? b is null : a.Equals(b);
    public static bool operator !=(DefComponent? a, DefComponent? b) => !(a == b);
}
