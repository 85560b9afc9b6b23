namespace Ardmoth;

/// <summary>Shows a volume in the level editor; in the running game it does nothing.</summary>
public class EditorVisibleVolume : BehaviourBase
{
    [Authored] private Color _volumeColor = new(1, 1, 1, 0.5f);
    [Authored] private bool _shouldRender = true;
    [Authored] private bool _shouldRenderOnlyWhenSelected;
    [Authored] private BoxCollider? _collider;

    public Color VolumeColor
    {
        get => _volumeColor;
        set => _volumeColor = value;
    }
}

/// <summary>Keeps an object's scale at 1 while it is edited; in the running game it goes at once.</summary>
public class EnforceUnitScale : BehaviourBase
{
    protected override void OnCreate() => Destroy();
}
