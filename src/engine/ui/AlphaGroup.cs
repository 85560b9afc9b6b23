namespace Tamsel.Engine;

/// <summary>Sets the transparency of an element and everything below it, and whether they take input. Nested groups multiply.</summary>
public sealed class AlphaGroup : Component, IFieldHooks
{
    [Authored] private float _alpha = 1;
    [Authored] private bool _interactable = true;
    [Authored] private bool _blocksPointer = true;

    public float Alpha
    {
        get => _alpha;
        set
        {
            if (_alpha == value)
                return;
            _alpha = value;
            Changed();
        }
    }

    /// <summary>If false, all controls below are disabled.</summary>
    public bool Interactable
    {
        get => _interactable;
        set
        {
            if (_interactable == value)
                return;
            _interactable = value;
            Widget.RefreshBelow(SceneObject);
        }
    }

    /// <summary>If false, the pointer reaches what lies behind the element instead.</summary>
    public bool BlocksPointer
    {
        get => _blocksPointer;
        set
        {
            if (_blocksPointer == value)
                return;
            _blocksPointer = value;
            Changed();
        }
    }

    /// <summary>True if no group above the object disables its controls.</summary>
    internal static bool Allows(SceneObject element)
    {
        for (SceneObject? at = element; at is not null; at = at.Parent)
        {
            if (at.Transform is Rect { Group: { _interactable: false, IsOn: true } })
                return false;
        }
        return true;
    }

    /// <summary>True if a group above the object makes it invisible.</summary>
    public static bool Hides(SceneObject element)
    {
        for (SceneObject? at = element; at is not null; at = at.Parent)
        {
            if (at.Transform is Rect { Group: { _alpha: <= 0, IsOn: true } })
                return true;
        }
        return false;
    }

    void IFieldHooks.AfterRead()
    {
        if (!IsOn)
            return;
        Changed();
        Widget.RefreshBelow(SceneObject);
    }

    private void Changed()
    {
        if (IsOn)
            Rect.Sheet?.Regroup(Rect);
    }

    private protected override void SwitchedOn() => Switched(this);
    private protected override void SwitchedOff() => Switched(null);

    private void Switched(AlphaGroup? group)
    {
        Rect.Group = group;
        Rect.Sheet?.Regroup(Rect);
        if (!_interactable)
            Widget.RefreshBelow(SceneObject);
    }
}
