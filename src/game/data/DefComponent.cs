/// <summary>A typed part of a def.</summary>
public abstract partial class DefComponent : ComponentBase
{
    [Runtime] public BaseDef? def;

    protected virtual void LoadEntry() { }

    protected virtual void OnLoaded() { }
}
