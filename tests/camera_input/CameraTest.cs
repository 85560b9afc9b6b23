/*
 * Gives camera tests a creature, a view of the camera and ways to play time. A test first calls
 * StartBehindCreature for an empty floor or EnterLevel for a real level, since Creature is null
 * until then. Both end by running the game for some seconds, so that the camera has settled before
 * a test measures it.
 */
namespace Tamsel.CameraInput.Tests;

/// <summary>A creature on a wide floor, with the player's camera behind it.</summary>
public abstract class CameraTest : LevelTest
{
    protected Avatar_Local Creature { get; private set; } = null!;
    protected static Camera Eye => PlayerCamera.instance!.CachedCamera!;
    /// <summary>
    /// Inside derived classes this name hides the System namespace, which is why they write
    /// global::System.
    /// </summary>
    protected static CameraSystem System => CameraSystem.Instance!;
    protected static Vector3 LookedAt => System.CameraTarget!.Position;

    protected void StartBehindCreature()
    {
        StartGame();
        // One unit thick and centred at -0.5, so its top lies at height 0.
        AddBox(new Vector3(0, -0.5f, 0), new Vector3(400, 1, 400));
        Creature = new SceneObject("Creature") { Layer = Layers.Index("Actor") }.Add<Avatar_Local>();
        Until(() => Avatar_Local.instance.Exists());
        PlayerCamera.instance!.Mode = PlayerCameraMode.WorldExterior;
        Run(4);
    }

    protected void EnterLevel(string scene, Vector3 at)
    {
        LoadLevel(scene);
        Creature = AddCreature(at);
        PlayerCamera.instance!.Mode = PlayerCameraMode.WorldExterior;
        Run(2);
    }

    /// <summary>Connects a gamepad and agrees to use it.</summary>
    protected void PlugIn()
    {
        Devices.Send(InputEvent.PadAdded(0, "Pad"));
        Press("GoOnButton");
        Run(0.5f);
    }

    protected static SceneObject AddBox(Vector3 at, Vector3 size)
    {
        var box = new SceneObject("Box");
        box.Transform.Position = at;
        box.Add<BoxCollider>(it => it.Size = size);
        return box;
    }

    /// <summary>Plays frames at a given rate and calls an action before each.</summary>
    protected static void Play(float seconds, float rate, Action<float> move)
    {
        // The action runs before its frame, so positions read in it come from the frame before.
        // Play(12, 60, ...) gives 720 frames.
        for (int i = (int)MathF.Round(seconds * rate); i > 0; i--)
        {
            move(1 / rate);
            Frame(1 / rate);
        }
    }
}
