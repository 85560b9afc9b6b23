namespace Ardmoth;

/// <summary>Makes a trigger visible in a scene editor. Does nothing in the game.</summary>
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

/// <summary>Keeps the scale of an object at 1 in a scene editor. Removes itself in the game.</summary>
[NotYetUsed("Belongs to CameraStateDefinition.AddCameraStateTriggerChild.")]
public class EnforceUnitScale : BehaviourBase
{
    protected override void OnCreate() => Destroy();
}
