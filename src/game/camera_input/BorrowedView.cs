using Ardmoth;

/// <summary>Shows the world through a camera of the scene instead of the player's own, and gives the view back. Both ways are smooth.</summary>
public static class BorrowedView
{
    /// <summary>In the land, things near the camera fade away. Cameras of the scene may stand close to what they show.</summary>
    private const float FadeDistance = 0.1f;

    /// <summary>Counts up with each change. A way back ends when the view is borrowed again.</summary>
    private static int _change;

    /// <summary>True from the moment at which the view is borrowed until the player's own camera steers again.</summary>
    public static bool IsTaken { get; private set; }

    public static void Take(VirtualCamera shown)
    {
        _change++;
        Steer(false);
        Shader.SetGlobal("_DitherFade_StartDistance", FadeDistance);
        shown.SceneObject.SetActive(true);
    }

    /// <param name="shown">The camera of the scene. It is switched off at once.</param>
    public static void GiveBack(VirtualCamera shown)
    {
        _change++;
        if (PlayerCamera.instance.OrNull() is { } player && player.SceneObject.Active
            && player.CachedCameraSystem.OrNull()?.CurrentCameraStateDefinition.OrNull()?.State is { } state)
            player.StartRoutine(Return(player, state, shown, _change));
        else
            GiveBackAtOnce(shown);
    }

    /// <summary>Gives the view back without a smooth way, for example because the player leaves the level.</summary>
    public static void GiveBackAtOnce(VirtualCamera? shown)
    {
        _change++;
        shown.OrNull()?.SceneObject.SetActive(false);
        Steer(true);
    }

    /// <summary>Moves to where the player's camera wants to be, and only then lets it steer.</summary>
    private static IEnumerator Return(PlayerCamera player, ICameraState state, VirtualCamera shown, int change)
    {
        var goal = new SceneObject("WayBack", player.SceneObject);
        try
        {
            var view = goal.Add<VirtualCamera>(it => it.FieldOfView = player.CachedCamera.OrNull()?.FieldOfView ?? it.FieldOfView);
            Follow(view, state);
            shown.SceneObject.SetActive(false);
            for (float left = player.CachedBrain.OrNull()?.BlendSeconds ?? 0; left > 0 && change == _change; left -= Clock.DeltaTime)
            {
                yield return null;
                Follow(view, state);
            }
        }
        finally
        {
            goal.Destroy();
            if (change == _change)
                Steer(true);
        }
    }

    private static void Follow(VirtualCamera view, ICameraState state)
    {
        state.UpdateCamera(Clock.DeltaTime);
        view.Transform.Pose = new Pose(state.Position, state.Rotation);
    }

    private static void Steer(bool isOn)
    {
        IsTaken = !isOn;
        PlayerCamera.instance.OrNull()?.CachedCameraSystem.OrNull()?.Enabled = isOn;
    }
}
