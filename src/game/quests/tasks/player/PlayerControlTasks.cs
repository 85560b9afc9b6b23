// Steps that take the keys, the HUD or the camera from the player, and give them back.

/// <summary>The player's keys no longer move their creature. Goes in pairs with <see cref="EnableLocalPlayerControl"/>.</summary>
public sealed class DisableLocalPlayerControl : ActionTask
{
    protected override void OnExecute()
    {
        TakenFromPlayer.Keys(OwnObject, true);
        EndAction();
    }
}

public sealed class EnableLocalPlayerControl : ActionTask
{
    protected override void OnExecute()
    {
        TakenFromPlayer.Keys(OwnObject, false);
        EndAction();
    }
}

/// <summary>Hides the HUD. Goes in pairs with <see cref="EnableHud"/>.</summary>
public sealed class DisableHud : ActionTask
{
    protected override void OnExecute()
    {
        TakenFromPlayer.Hud(OwnObject, true);
        EndAction();
    }
}

public sealed class EnableHud : ActionTask
{
    protected override void OnExecute()
    {
        TakenFromPlayer.Hud(OwnObject, false);
        EndAction();
    }
}

/// <summary>Hides the names above creatures, or shows them again.</summary>
public sealed class SetNamebarsEnabled : ActionTask
{
    [Authored] private bool _enabled = true;

    protected override void OnExecute()
    {
        TakenFromPlayer.Names(OwnObject, !_enabled);
        EndAction();
    }
}

/// <summary>Takes keys, HUD and names from the player, or gives all three back.</summary>
public sealed class LocalPlayerHUDandControls : ActionTask
{
    public GraphValue<bool> enableBoth = false;

    public override string Info => $"{(enableBoth.Value ? "Show & enable" : "Hide & disable")} local players HUD, namebars, and controls";

    protected override void OnExecute()
    {
        bool takes = !enableBoth.Value;
        TakenFromPlayer.Hud(OwnObject, takes);
        TakenFromPlayer.Names(OwnObject, takes);
        TakenFromPlayer.Keys(OwnObject, takes);
        EndAction();
    }
}

/// <summary>Lets the player's camera stand still, or follow the player again.</summary>
public sealed class EnableOrDisablePlayerCachedCamera : ActionTask
{
    public bool enableCamera;

    public override string Info => $"{(enableCamera ? "enable" : "disable")} Player Cached Camera.";

    protected override void OnExecute()
    {
        PlayerCamera.instance.OrNull()?.CachedCameraSystem.OrNull()?.Enabled = enableCamera;
        EndAction();
    }
}

/// <summary>Changes the view of the player's camera. It changes back when the object with the graph goes away.</summary>
[NotYetUsed("For graphs that change how the camera follows the player. To show the player's creature, use a camera of the scene.")]
public sealed class SetCameraMode : ActionTask
{
    public PlayerCameraMode cameraMode = PlayerCameraMode.Shop;

    public override string Info => $"Set Player Camera mode to {cameraMode}";

    protected override void OnExecute()
    {
        if (PlayerCamera.instance.OrNull() is { } camera)
            TakenFromPlayer.CameraMode(OwnObject, camera, cameraMode);
        EndAction();
    }
}
