/// <summary>A component that holds a record.</summary>
public abstract class InfoItemComponent : ItemComponent
{
    public virtual BaseInfo? Info => null;
}

public abstract class InfoItemComponent<T> : InfoItemComponent where T : BaseInfo, new()
{
    public T info = new();

    public override BaseInfo? Info => info;
}
