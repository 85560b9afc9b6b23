/// <summary>A sketch: several of the right ones make an enigma.</summary>
public class InspirationItemComponent : ItemComponent
{
    private InspirationDefComponent? _inspirationDefComponent;

    public InspirationDefComponent? InspirationDefComponent => _inspirationDefComponent is not null && _inspirationDefComponent.defID == item.defID
        ? _inspirationDefComponent
        : _inspirationDefComponent = item.GetDefComponent<InspirationDefComponent>();
}

/// <summary>What sketches were combined to.</summary>
public class EnigmaItemComponent : ItemComponent
{
    public bool activated;
    private EnigmaDefComponent? _enigmaDefComponent;

    public EnigmaDefComponent? EnigmaDefComponent => _enigmaDefComponent ??= item.GetDefComponent<EnigmaDefComponent>();

    public void unlock() => activated = true;
}
