/// <summary>Something that the player's creature can hold.</summary>
public interface IEquippable
{
    void Unequip();
}

/// <summary>The one thing that the player's creature holds.</summary>
public class EquippableManager
{
    private IEquippable? _currentEquippable;

    public IEquippable? CurrentEquippable
    {
        get => _currentEquippable;
        set => _currentEquippable = value;
    }

    /// <summary>Takes the place of what was held before.</summary>
    public void RegisterNewEquippable(IEquippable newEquip)
    {
        if (!ReferenceEquals(_currentEquippable, newEquip))
            _currentEquippable?.Unequip();
        _currentEquippable = newEquip;
    }
}
