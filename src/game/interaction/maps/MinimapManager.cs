/// <summary>What the maps show.</summary>
public partial class MinimapManager : SingletonManagerBase<MinimapManager>
{
    /// <summary>What the player calls the current level.</summary>
    [Runtime] public string sceneName = "";

    public override void Init()
    {
        base.Init();
        // Deinit must remove this same handler for the same event, so change both together.
        CoreMessageManager.AddListener(CoreEventID.LevelLoaded, OnLevelLoaded);
    }

    public override void Deinit()
    {
        base.Deinit();
        CoreMessageManager.RemoveListener(CoreEventID.LevelLoaded, OnLevelLoaded);
    }

    private void OnLevelLoaded(Message message)
    {
        // A missing manager, level or definition ends in null here, which clears sceneName below,
        // so the previous level's name doesn't linger.
        string? name = RoomManager.instance.OrNull()?.CurrentLevelDef?.localizedNameID;
        sceneName = string.IsNullOrEmpty(name) ? "" : LocalizationChartData.Get(name, "");
    }
}
