/// <summary>Base of records that are sent and stored as JSON, such as a creature's look, a house or a world object.</summary>
[Authored]
public abstract class BaseInfo : IFieldHooks
{
    /// <summary>Drops values that were computed from the fields.</summary>
    public virtual void ResetCaches() { }

    public virtual void BeforeWrite() { }

    public virtual void AfterRead() => ResetCaches();

    /// <summary>Copies the stored fields only. Listeners and cached values stay behind.</summary>
    public T Clone<T>() where T : BaseInfo, new() => FieldJson.Read<T>(FieldJson.Write(this));

    /// <summary>Overwrites the stored fields of another record with those of this one.</summary>
    public void CopyOver<T>(T target) where T : BaseInfo => FieldJson.ReadOver(target, FieldJson.Write(this));
}
