// Steps that work on the components of one class.

/// <summary>Base of the steps that name a class of components.</summary>
public abstract class ComponentTask : ActionTask
{
    /// <summary>The name of the components' class, or of one that it is derived from.</summary>
    public string component = "";

    protected override string? OnInit() => component.Length > 0 ? null : "It needs component=\"…\": the name of a class, such as Light.";

    protected IEnumerable<Component> Own(SceneObject on) => on.Components.Where(one => Is(one.GetType()));

    protected IEnumerable<Component> Below(SceneObject on) => Own(on).Concat(on.Children.SelectMany(Below));

    private bool Is(Type? type) => type is not null && (type.Name == component || Is(type.BaseType));
}

/// <summary>Switches components on or off.</summary>
public sealed class EnableDisableComponent : ComponentTask
{
    public enum EActionObjects { single = 0, multiple = 1 }

    public GraphValue<bool> includeChildTransforms = false, enable = true;

    /// <summary>Whether to look for the component on the object and then on its parents.</summary>
    public GraphValue<bool> searchParents = false;
    public EActionObjects actionObjects;

    /// <summary>The objects to work on. Only for <see cref="EActionObjects.multiple"/>.</summary>
    public List<GraphValue<Transform>> transforms = [];

    protected override void OnExecute()
    {
        var targets = actionObjects == EActionObjects.single ? [AgentObject]
            : transforms.Select(static one => one.Value.OrNull()?.SceneObject).OfType<SceneObject>().Reverse();
        foreach (var found in targets.SelectMany(Find).ToArray())
            found.Enabled = enable.Value;
        EndAction();
    }

    private IEnumerable<Component> Find(SceneObject target)
    {
        if (!searchParents.Value)
            return includeChildTransforms.Value ? Below(target) : Own(target).Take(1);
        for (var at = target; at.Exists(); at = at.Parent)
        {
            if (Own(at).Take(1).ToArray() is { Length: 1 } found)
                return found;
        }
        return [];
    }
}

/// <summary>Stores the object with the first component of a class in a variable. Fails if there is none.</summary>
public sealed class GetComponentInChildren : ComponentTask
{
    public GraphValue<SceneObject> saveAs = new();

    protected override void OnExecute()
    {
        var found = Below(AgentObject).FirstOrDefault();
        if (found.Exists())
            saveAs.Value = found.SceneObject;
        EndAction(found.Exists());
    }
}

public sealed class RemoveComponents : ComponentTask
{
    public bool immediately;
    public bool includeChildern;
    public List<GraphValue<Transform>> transforms = [];

    protected override void OnExecute()
    {
        var targets = transforms.Select(static one => one.Value.OrNull()?.SceneObject).OfType<SceneObject>().Reverse();
        foreach (var found in targets.SelectMany(target => includeChildern ? Below(target) : Own(target)).ToArray())
        {
            if (immediately)
                found.DestroyNow();
            else
                found.Destroy();
        }
        EndAction();
    }
}
