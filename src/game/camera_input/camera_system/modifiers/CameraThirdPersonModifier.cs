/*
 * Leaves the pose alone and works through the settings of the current state instead. Enable
 * attaches a copy of stateSettings to them, CalculateModification refreshes the copy and passes on
 * the fade, and Cleanup detaches it.
 */
namespace Ardmoth;

/// <summary>Blends other settings into those of <see cref="TamselCamera"/>.</summary>
public class CameraThirdPersonModifier : CameraStateModifierBase
{
    public TamselCameraStateSettings stateSettings = new();

    private TamselCameraStateSettings? _changed;

    public override string Name => "Camera Third Person Modifier";

    public override bool Enable()
    {
        var current = CameraSystem.Instance.OrNull()?.CurrentCameraStateDefinition.OrNull()?.State?.StateSettings;
        // Enabling again during a fade-out keeps the attached copy, so the blend goes on from its
        // current share. For other settings, Cleanup first frees the previous ones.
        if (current is TamselCameraStateSettings settings && !ReferenceEquals(settings, _changed))
        {
            Cleanup();
            _changed = settings;
            var changes = new TamselCameraStateSettings(stateSettings);
            changes.KeepRest(settings);
            settings.StateSettingsOverride = changes;
        }
        return base.Enable();
    }

    public override void CalculateModification(ICameraState cameraState, float deltaTime)
    {
        KeepPose(cameraState);
        if (_changed is null)
            return;
        _changed.StateSettingsOverride?.Overwrite(stateSettings);
        _changed.overrideBlend = TransitionLerpT;
    }

    public override void Cleanup()
    {
        if (_changed is not null)
            (_changed.StateSettingsOverride, _changed.overrideBlend) = (null, 0);
        _changed = null;
    }
}
