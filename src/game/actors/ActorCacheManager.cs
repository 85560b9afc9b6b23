/// <summary>
/// Keeps what creatures share: the pictures of eyes and decals, which are loaded at the start of the game, and pools of finished
/// objects.
/// </summary>
public partial class ActorCacheManager : SingletonManagerBase<ActorCacheManager>
{
    public const string ClipSuffix = "_Clip";

    public const string OutlineSuffix = "_Outline";
    private const string DecalBundle = "/ActorDecals/:";

    private readonly Dictionary<string, Material> _materials = [];

    /// <summary>The pictures by their bundle paths. Masks and outlines have an ending after the path.</summary>
    private readonly Dictionary<string, Sprite> _decals = [];

    public override bool HasInitRoutine() => true;

    public override void Init()
    {
        CreateGroups();
        this.Listen<Message>(CoreEventID.OnDeviceQualityChanged, _ => ApplyMaterialKeywords());
    }

    /// <summary>Updates the materials of all creatures. The graphics quality decides which effects they use.</summary>
    private static void ApplyMaterialKeywords()
    {
        foreach (var actor in Objects.All<ActorBase>())
            actor.ApplyMaterialKeywords();
    }

    public override void MUpdate() => UpdateGroups(Clock.DeltaTime);

    /// <summary>Loads all pictures for eyes and decals, so that creatures don't have to wait for them.</summary>
    public override IEnumerator InitRoutine()
    {
        if (BaseDef.GetDefComponent<ListDefComponent>(ListDefDefines.DECALS_ALL_PUPIL) is null)
            yield break;
        string label = LocalizationChartData.GetString(LocalizationDefDefines.CONNECTION_DOWNLOADINGBUNDLES);
        var loads = new BundleDownloadCollection(SceneObject) { UseProgressScreen = true, ProgressLabel = label };
        AddLoads(loads, ListDefDefines.DECALS_ALL_PUPIL, "");
        AddLoads(loads, ListDefDefines.DECALS_ALL_EYESHAPE, ClipSuffix);
        AddLoads(loads, ListDefDefines.DECALS_ALL_BODY, OutlineSuffix);
        yield return loads.WaitForQRoutines();
        foreach (var sprite in _decals.Values)
        {
            ActorBodyPart.PrepareShaders(sprite);
            break;
        }
    }

    private void AddLoads(BundleDownloadCollection loads, string listDefID, string suffix)
    {
        foreach (var def in BaseDef.GetDefComponent<ListDefComponent>(listDefID)?.Defs ?? [])
        {
            if (def.GetComponent<BundleIDDefComponent>() is not { BundleID: var id })
                continue;
            Load(id);
            if (suffix.Length > 0)
                Load(id + suffix);
        }

        void Load(string key) => loads.AddBundleGlobalLoad<Sprite>(DecalBundle + key, sprite =>
        {
            if (sprite.Exists())
                _decals[key] = sprite;
        });
    }

    public Sprite? GetDecalSpriteByBundlePath(string inBundlePath)
    {
        if (_decals.TryGetValue(inBundlePath, out var sprite) && sprite.Exists())
            return sprite;
        Dbg.LogError($"#DECAL# {inBundlePath} not found in cache!");
        return null;
    }

    [NotYetUsed("For code that must not wait. The game loads materials with a callback.")]
    public Material? GetMaterialByBundlePath(string inBundlePath) => _materials.GetValueOrDefault(inBundlePath).OrNull();
}
