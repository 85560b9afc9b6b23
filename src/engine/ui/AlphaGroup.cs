namespace Tamsel.Engine;

/// <summary>Fades, and opens or closes for input, its element and everything below it. Groups within groups multiply.</summary>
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

    /// <summary>Off: all controls below are disabled.</summary>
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

    /// <summary>Off: the pointer goes through to what lies behind.</summary>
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

    /// <summary>Whether all groups above an object let its controls be used.</summary>
    internal static bool Allows(SceneObject element)
    {
        for (SceneObject? at = element; at is not null; at = at.Parent)
        {
            if (at.Transform is Rect { Group: { _interactable: false, IsOn: true } })
                return false;
        }
        return true;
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
