/// <summary>A sketch. Players combine the right sketches to unlock something new, called an enigma.</summary>
public class InspirationItemComponent : ItemComponent
{
    private InspirationDefComponent? _inspirationDefComponent;

    public InspirationDefComponent? InspirationDefComponent => _inspirationDefComponent is not null && _inspirationDefComponent.defID == item.defID
        ? _inspirationDefComponent
        : _inspirationDefComponent = item.GetDefComponent<InspirationDefComponent>();
}

/// <summary>An enigma that the player has found by combining sketches.</summary>
public class EnigmaItemComponent : ItemComponent
{
    public bool activated;
    private EnigmaDefComponent? _enigmaDefComponent;

    public EnigmaDefComponent? EnigmaDefComponent => _enigmaDefComponent ??= item.GetDefComponent<EnigmaDefComponent>();

    [NotYetUsed("The server says which riddles are solved.")]
    public void unlock() => activated = true;
}
