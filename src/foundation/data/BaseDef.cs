/// <summary>
/// A definition, "def" for short: one row of a chart, with an id, a name and typed components. Defs with the same id are equal,
/// even if the chart was cleared and read again in between.
/// </summary>
public partial class BaseDef : ParsableDefBase
{
    public string defID = "-1";
    public string defName = "-1";
    public string lowerDefName = "-1";

    /// <summary>The template that the def was made from.</summary>
    public Type? templateType;

    private readonly ComponentContainer _components = new();

    /// <summary>The chart class that holds this kind of def.</summary>
    public virtual Type? ChartType
    {
        get
        {
            Dbg.LogError($"Chart type not overridden on {GetType().Name}");
            return null;
        }
    }

    public override void LoadEntry()
    {
        defID = CoreSharedUtils.FastToLower(LoadString("DefID"));
        defName = LoadString("DefName");
        lowerDefName = CoreSharedUtils.FastToLower(defName);
    }

    public override void LoadComponents()
    {
        string json = LoadString("DataJSON", "");
        if (json.Length == 0)
            return;
        DefJson.Read(json, this);
        headerNameToDataDict = null;
    }

    /// <summary>
    /// Runs in two passes: components may look for each other in <c>OnLoaded</c>, so all must know their def by then.
    /// </summary>
    public override void OnLoaded()
    {
        foreach (var component in _components.All)
            (component as DefComponent)?.LoadEntry(this);
        foreach (var component in _components.All)
            (component as DefComponent)?.OnLoaded();
    }

    public bool HasComponent<T>() where T : class => _components.HasComponent<T>();

    /// <summary>The first component of class <typeparamref name="T"/>, in the order of the def's data.</summary>
    public T? GetComponent<T>() where T : class => _components.GetComponent<T>();

    [NotYetUsed("For tools that make definitions. The game only reads them.")]
    public T AddComponent<T>() where T : ComponentBase, new()
    {
        var component = new T();
        AddComponent(component);
        return component;
    }

    public void AddComponent<T>(T component) where T : ComponentBase
    {
        TellDef(component);
        _components.AddComponent(component);
    }

    public void AddComponentByTypeof<T>(T component) where T : ComponentBase
    {
        TellDef(component);
        _components.AddComponentByTypeof(component);
    }

    /// <summary>If the def's data turns out to be damaged, it keeps the components read so far. They need their def too.</summary>
    private void TellDef(ComponentBase component) => (component as DefComponent)?.def = this;

    [NotYetUsed("For tools that change definitions. The game only reads them.")]
    public void RemoveComponent<T>() where T : ComponentBase => _components.RemoveComponent<T>();

    public void ForeachComponent<T>(Action<T> action) where T : class => _components.Foreach(action);

    public override bool Equals(object? other) => other is BaseDef def && def.defID == defID;
    public override int GetHashCode() => defID.GetHashCode();
    public override string ToString() => defName;
    public static bool operator ==(BaseDef? a, BaseDef? b) => a is null ? b is null : a.Equals(b);
    public static bool operator !=(BaseDef? a, BaseDef? b) => !(a == b);
}
