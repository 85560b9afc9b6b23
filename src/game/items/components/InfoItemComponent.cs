/// <summary>Base of components that hold the data of an object, such as a look.</summary>
public abstract class InfoItemComponent : ItemComponent
{
    public virtual BaseInfo? Info => null;
}

public abstract class InfoItemComponent<T> : InfoItemComponent where T : BaseInfo, new()
{
    public T info = new();

    public override BaseInfo? Info => info;
}
