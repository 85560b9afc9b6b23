namespace Tamsel.Actors.Tests;

/// <summary>The player's creature, built as in the game, in a scene with nothing but ground. Keys steer it.</summary>
public abstract class WalkTest : LevelTest
{
    private const float Step = 1 / 60f;

    protected Avatar_Local Avatar { get; private set; } = null!;
    protected Transform Place => Avatar.Transform;
    protected float Height => Place.Position.Y;

    protected void Enter(string scene)
    {
        LoadLevel(scene);
        Until(() => Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built });
        Avatar = Avatar_Local.instance!;
        Objects.All<GalleryAvatar>()[0].Tour.Clear();
        Go(0.5f);
    }

    /// <summary>Opens a level without a room on the server, and puts the creature into it.</summary>
    protected void EnterLevel(string scene, Vector3 at)
    {
        LoadLevel(scene);
        Avatar = AddCreature(at);
    }

    /// <summary>Steps at the game's own rate while some keys are held.</summary>
    /// <param name="each">Called after each frame.</param>
    protected static void Go(float seconds, Key[]? keys = null, Action? each = null)
    {
        foreach (var key in keys ?? [])
            Hand.Hold(key);
        for (float passed = Step / 2; passed < seconds; passed += Step)
        {
            Frame(Step);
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
