using System.Collections;

/// <summary>Belongs on the root of each level in which players walk.</summary>
public class CoreLevelBaseWorld : CoreLevelBase
{
    /// <summary>Places where players appear if no other rule applies.</summary>
    public List<Transform> spawnPoints = [];

    /// <summary>Factor for the speed of all creatures in this level.</summary>
    public float localMoverMaxSpeedMultiplier = 1;
    public PlayerCameraMode defaultPlayerCameraMode = PlayerCameraMode.WorldExterior;
    public List<SceneObject> collisionOn = [];
    public List<SceneObject> collisionOff = [];

    /// <summary>Creatures that touch one of these objects are brought back to a safe place.</summary>
    public List<SceneObject> collisionRespawn = [];

    /// <summary>
    /// Quests, their people and the weather. They begin when the player has a creature: the first minutes are calm and sunny. Also what would be
    /// in the way of the camera that shows the first creatures.
    /// </summary>
    [Authored] private List<SceneObject> _asleepInFirstLevel = [];

    private static bool IsFirstLevel => RoomManager.instance.OrNull() is { IsFirstLevel: true };

    /// <summary>The objects come after this one in the scene, so what is switched off here never begins.</summary>
    protected override void OnCreate()
    {
        if (IsFirstLevel)
            Switch(_asleepInFirstLevel, false);
    }

    public override IEnumerator InitFromManager()
    {
        Physics.Gravity = new Vector3(0, -20, 0);
        Walkways.Ground = LayerMask.All & ~Layers.Mask("Water", "PlayerCollision", "Actor");
        Walkways.Water = Layers.Mask("Water");
        if (IsFirstLevel)
            yield break;
        Switch(_asleepInFirstLevel, true);
        PlayerCamera.instance.OrFail().Mode = defaultPlayerCameraMode;
        if (CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull() is not { IsOpenOrOpening: true })
            UI_Window_HUD.OpenWindow();
        if (Objects.All<PictureFinish>().FirstOrDefault(finish => finish.SceneObject.Scene == SceneObject.Scene).OrNull() is { } finish
            && !finish.Get<PostProcessQualitySettings>().Exists())
            finish.SceneObject.Add<PostProcessQualitySettings>();
        Switch(collisionOff, false);
        Switch(collisionOn, true);
    }

    /// <summary>The creatures to choose from stand there when the loading screen goes.</summary>
    public override IEnumerator WaitForThingsToFinish()
    {
        if (!IsFirstLevel)
            yield break;
        UI_Window_SelectStartingAvatar.OpenWindow();
        yield return LevelBaseLogin.LoadStage(LevelDefDefines.UI_FIRSTCREATURESTAGE);
    }

    private static void Switch(List<SceneObject> objects, bool active)
    {
        for (int i = objects.Count - 1; i >= 0; i--)
            objects[i].OrNull()?.SetActive(active);
    }
}
