namespace Tamsel.Actors.Tests;

/// <summary>The player's creature, built as in the game, in a scene with nothing but ground. Keys steer it.</summary>
public abstract class WalkTest : GameTest
{
    private const float Step = 1 / 60f;

    protected Avatar_Local Avatar { get; private set; } = null!;
    protected Transform Place => Avatar.Transform;
    protected float Height => Place.Position.Y;

    protected void Enter(string scene)
    {
        StartGame(scene);
        Until(() => Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built });
        Avatar = Avatar_Local.instance!;
        Objects.All<GalleryAvatar>()[0].Tour.Clear();
        Go(0.5f);
    }

    /// <summary>Opens a level without a room on the server, and puts the creature into it.</summary>
    protected void EnterLevel(string scene, Vector3 at)
    {
        StartGame(scene);
        Avatar = WorldObjectManager.Create<ActorInfo>("840", null, at, Quaternion.Identity)!.Get<Avatar_Local>()!;
        Avatar.SetDefault();
        Until(() => Avatar.BuildState == ActorBuildState.Built);
    }

    private void StartGame(string scene)
    {
        Preferences.Set(CorePlatformManager.QualityPreference, (int)DeviceQualityLevel.High);
        Scenes.Load("Main");
        Until(() =>
        {
            // Stops the game from going on to the main menu.
            RoomManager.instance.OrNull()?.StopAllRoutines();
            return Core.Loaded;
        });
        Scenes.Load(scene);
        Until(() => Scenes.Find(scene) is not null);
        // The templates of world objects load during the first frames.
        Until(() => WorldObjectManager.Create<ActorInfo>("850", null, Vector3.Zero, Quaternion.Identity).OrNull() is { } first && Gone(first));
    }

    private static bool Gone(SceneObject it)
    {
        it.Destroy();
        return true;
    }

    /// <summary>Steps at the game's own rate while some keys are held.</summary>
    /// <param name="each">Called after each frame.</param>
    protected static void Go(float seconds, Key[]? keys = null, Action? each = null)
    {
        foreach (var key in keys ?? [])
            Hand.Hold(key);
        for (float passed = Step / 2; passed < seconds; passed += Step)
        {
            GameLoop.Frame(Step);
            each?.Invoke();
        }
        foreach (var key in keys ?? [])
            Hand.LetGo(key);
    }

    protected void Stand(Vector3 at, float yaw = 0)
    {
        Avatar.Teleport(at, Rotations.FromAngles(0, yaw, 0));
        Go(0.5f);
    }

    protected Transform Joint(string name) => Avatar.GetSkeletonJointTransform(name)!;
}
