using Ardmoth;

/// <summary>Takes the player's creature to another place of the same level, while the picture is dark.</summary>
public class Teleporter : ManagedBehaviour
{
    /// <summary>One of them is at it. It lets go when it is destroyed meanwhile.</summary>
    public static bool teleporting => _working.Exists();

    private static Teleporter? _working;

    /// <summary>Has a <see cref="WorldMapLocation"/>.</summary>
    [Authored] private Transform? _teleportTo;
    [Authored] private float _fadeOutTime = 0.25f, _fadeWaitTime = 0.25f, _fadeInTime = 0.5f;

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
        if (teleporting)
            yield break;
        _working = this;
        FadeToBlack(_fadeOutTime);
        yield return Wait.Seconds(_fadeOutTime);
        HoldStill();
        yield return null;
        if (Avatar_Local.instance.OrNull() is { } avatar && location.Exists())
        {
            var camera = PlayerCamera.instance.OrNull()?.CachedCamera.OrNull();
            var offset = camera.Exists() ? avatar.Transform.ToLocal(camera.Transform.Position) : Vector3.Zero;
            avatar.TeleportFromMap(location);
            camera.OrNull()?.Transform.Position = avatar.Transform.ToWorld(offset);
        }
        yield return Wait.Seconds(_fadeWaitTime);
        TamselCamera.ForceSnapRecenter();
        LetGo();
    }

    public static void FadeToBlack(float seconds) => UI_Window_Blackout.OpenWindow(seconds);
    public static void FadeToGame(float seconds) => UI_Window_Blackout.CloseWindow(seconds);

    private void HoldStill()
    {
        CoreMessageManager.SendMessage(new SetControlsEnabledCommand(false));
        if (PlayerCamera.instance.OrNull()?.CachedBrain.OrNull() is { } brain)
            (_usualBlend, brain.BlendSeconds) = (brain.BlendSeconds, 0);
    }

    private void LetGo()
    {
        _working = null;
        CoreMessageManager.SendMessage(new SetControlsEnabledCommand(true));
        if (_usualBlend is { } seconds && PlayerCamera.instance.OrNull()?.CachedBrain.OrNull() is { } brain)
            brain.BlendSeconds = seconds;
        _usualBlend = null;
        FadeToGame(_fadeInTime);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        // Nobody else would give the player the picture and the controls back.
        if (ReferenceEquals(_working, this))
            LetGo();
    }
}
