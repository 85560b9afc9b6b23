using System.Collections;

/// <summary>The root of every level that players walk in.</summary>
public class CoreLevelBaseWorld : CoreLevelBase
{
    /// <summary>Where players appear when nothing else decides.</summary>
    public List<Transform> spawnPoints = [];

    /// <summary>How fast creatures may be here.</summary>
    public float localMoverMaxSpeedMultiplier = 1;
    public PlayerCameraMode defaultPlayerCameraMode = PlayerCameraMode.WorldExterior;
    public List<SceneObject> collisionOn = [];
    public List<SceneObject> collisionOff = [];

    /// <summary>Who lands on one of these is brought back.</summary>
    public List<SceneObject> collisionRespawn = [];

    public override IEnumerator InitFromManager()
    {
        Physics.Gravity = new Vector3(0, -20, 0);
        if (PlayerCamera.instance.OrNull() is { } camera)
            camera.Mode = defaultPlayerCameraMode;
        if (CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull() is not { IsOpenOrOpening: true })
            UI_Window_HUD.OpenWindow();
        Switch(collisionOff, false);
        Switch(collisionOn, true);
        yield break;
    }

    private static void Switch(List<SceneObject> objects, bool active)
    {
        for (int i = objects.Count - 1; i >= 0; i--)
            objects[i].OrNull()?.SetActive(active);
    }
}
