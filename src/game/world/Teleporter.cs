/*
 * Moves the local player within the level behind a black screen: fade out, hold the controls, move
 * avatar and camera, wait, then release and fade in. The static _activeTeleporter is a lock that
 * all teleporters share. ReleasePlayer frees it, either at the end of the routine or from
 * MOnDestroy if the teleporter is destroyed first.
 */
using Ardmoth;

/// <summary>Takes the player's creature to another place of the same level. The screen is black meanwhile.</summary>
public class Teleporter : ManagedBehaviour
{
    /// <summary>True while any teleporter is moving the player.</summary>
    public static bool teleporting => _activeTeleporter.Exists();

    private static Teleporter? _activeTeleporter;

    /// <summary>The target. It needs a <see cref="WorldMapLocation"/>.</summary>
    [Authored] private Transform? _teleportTo;
    [Authored] private float _fadeOutTime = 0.25f, _fadeWaitTime = 0.25f, _fadeInTime = 0.5f;

    /// <summary>
    /// The camera's blend time from before the teleport. Null while there is nothing to restore.
    /// </summary>
    private float? _usualBlend;

    protected override void OnTriggerEnter(Collider other)
    {
        if (!_teleportTo.Exists() || !other.GetInParents<Avatar_Local>().Exists())
            return;
        if (_teleportTo.Get<WorldMapLocation>() is { } location)
            StartRoutine(Teleport(location));
        else
            Dbg.LogError(_teleportTo.Name + " missing WorldMapLocation", this);
    }

    public IEnumerator Teleport(WorldMapLocation location)
    {
        // No yield stands between this check and taking the lock, so two routines can't both pass.
        if (teleporting)
            yield break;
        _activeTeleporter = this;
        FadeToBlack(_fadeOutTime);
        yield return UI_Window_Blackout.AwaitBlack(_fadeOutTime);
        HoldPlayer();
        yield return null;
        if (Avatar_Local.instance.OrNull() is { } avatar && location.Exists())
        {
            // The offset is taken in the avatar's local space before the move. A camera 3 behind
            // and 2 above is so again afterwards, even if the avatar now faces another way.
            var camera = PlayerCamera.instance.OrNull()?.CachedCamera.OrNull();
            var offset = camera.Exists() ? avatar.Transform.ToLocal(camera.Transform.Position) : Vector3.Zero;
            avatar.TeleportFromMap(location);
            camera.OrNull()?.Transform.Position = avatar.Transform.ToWorld(offset);
        }
        yield return Wait.Seconds(_fadeWaitTime);
        TamselCamera.ForceSnapRecenter();
        ReleasePlayer();
    }

    public static void FadeToBlack(float seconds) => UI_Window_Blackout.OpenWindow(seconds);
    public static void FadeToGame(float seconds) => UI_Window_Blackout.CloseWindow(seconds);

    private void HoldPlayer()
    {
        CoreMessageManager.SendMessage(new SetControlsEnabledCommand(false));
        // The right side is read first, so the old time is saved before 0 replaces it.
        if (PlayerCamera.instance.OrNull()?.CachedBrain.OrNull() is { } brain)
            (_usualBlend, brain.BlendSeconds) = (brain.BlendSeconds, 0);
    }

    private void ReleasePlayer()
    {
        // Freed before the fade-in, so that MOnDestroy doesn't release a second time.
        _activeTeleporter = null;
        CoreMessageManager.SendMessage(new SetControlsEnabledCommand(true));
        // Still null if the teleporter was destroyed before HoldPlayer ran; the blend time then
        // stays as it is.
        if (_usualBlend is { } seconds && PlayerCamera.instance.OrNull()?.CachedBrain.OrNull() is { } brain)
            brain.BlendSeconds = seconds;
        _usualBlend = null;
        FadeToGame(_fadeInTime);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        // The level ended during the teleport. Give the player the picture and the controls back.
        if (ReferenceEquals(_activeTeleporter, this))
            ReleasePlayer();
    }
}
