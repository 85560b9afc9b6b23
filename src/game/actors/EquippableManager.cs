/// <summary>An object that the player's creature can hold.</summary>
public interface IEquippable
{
    void Unequip();
}

/// <summary>Makes sure that the player's creature holds only one object at a time.</summary>
public class EquippableManager
{
    private IEquippable? _currentEquippable;

    public IEquippable? CurrentEquippable
    {
        get => _currentEquippable;
        set => _currentEquippable = value;
    }

    /// <summary>Sets the object that the creature holds. The previous one is put away.</summary>
    public void RegisterNewEquippable(IEquippable newEquip)
    {
        if (!ReferenceEquals(_currentEquippable, newEquip))
            _currentEquippable?.Unequip();
        _currentEquippable = newEquip;
    }
}
