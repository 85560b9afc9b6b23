/// <summary>Base of records that travel and are stored as JSON: looks, houses, what the server knows of an object.</summary>
[Authored]
public abstract class BaseInfo : IFieldHooks
{
    /// <summary>Forgets what was worked out from the fields.</summary>
    public virtual void ResetCaches() { }

    public virtual void BeforeWrite() { }

    public virtual void AfterRead() => ResetCaches();

    /// <summary>A copy of the stored fields: nothing that hangs on this record hangs on it too.</summary>
    public T Clone<T>() where T : BaseInfo, new() => FieldJson.Read<T>(FieldJson.Write(this));

    /// <summary>Overwrites the stored fields of another record with those of this one.</summary>
    public void CopyOver<T>(T target) where T : BaseInfo => FieldJson.ReadOver(target, FieldJson.Write(this));
}
