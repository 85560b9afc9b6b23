/// <summary>A place for one plant. It grows as a sapling first, and can be harvested when it is ripe.</summary>
public class SanctuaryGreenHousePlot : ManagedBehaviour
{
    /// <summary>How much of the whole time each watering saves.</summary>
    private const float WateringShare = 0.2f;

    /// <summary>The size of a new sapling. It grows until it is ripe.</summary>
    private const float SmallestSapling = 0.45f;
    private const float HarvestableSize = 2;

    /// <summary>The ripe plants that the player has been told of. Beds are made anew whenever the player comes home.</summary>
    private static readonly HashSet<(int Box, int Plot, DateTime Ripe)> _told = [];

    private DateTime? _timeToHarvest;
    private int? _growTime;
    private SceneObject? _sapling, _matured;
    private string _seedDefId = "";

    public SanctuaryGreenHouseBox.EType type { get; private set; }
    public int boxIndex { get; private set; } = -1;
    public int plotIndex { get; private set; } = -1;

    public event Action? OnPlanted, OnMatured, OnHarvested;

    /// <summary>Only the owner's plants are kept. In other homes players see empty beds.</summary>
    private static bool IsKept => SanctuaryManager.mySanctuary;

    public static SanctuaryGreenHousePlot Create(Transform inNode, SanctuaryGreenHouseBox.EType inType, int inBoxIndex, int inPlotIndex)
    {
        var plot = inNode.SceneObject.GetOrAdd<SanctuaryGreenHousePlot>();
        (plot.type, plot.boxIndex, plot.plotIndex) = (inType, inBoxIndex, inPlotIndex);
        return plot;
    }

    public bool CanPlant() => _timeToHarvest is null;
    public bool HasPlanted() => _timeToHarvest is not null;

    /// <summary>The seed from which the plant has come. Null for an empty plot.</summary>
    public string? PlantedSeed => HasPlanted() ? _seedDefId : null;

    public bool CanHarvest() => HasPlanted() && _matured.Exists();

    /// <summary>The seconds until the plant is ripe. -1 if nothing is planted.</summary>
    public double GetSecondsRemaining() =>
        _timeToHarvest is { } ripe ? Math.Max((ripe - CoreDateUtils.Now).TotalSeconds, 0) : -1;

    protected override void MStart()
    {
        base.MStart();
        this.Listen<SanctuaryGreenhouseTempServer_Water>(OnWatered);
        this.Listen<SanctuaryGreenhouseClient_SaplingMatured>(message =>
        {
            if (IsMine(message.type, message.boxIndex, message.plotIndex))
                Harvest();
        });
        this.Listen<SanctuaryGreenhouseTempServer_Plant>(message =>
        {
            if (IsMine(message.type, message.boxIndex, message.plotIndex))
                Plant(message.seedDefId);
        });
        if (IsKept && type == SanctuaryGreenHouseBox.EType.Planter && GreenhouseSaves.Load(this) is var (seed, ripe) && SeedOf(seed) is { } kept)
            Grow(kept, ripe);
    }

    /// <summary>Whether a request is for this plot. Plots whose beds don't exist yet ignore all requests.</summary>
    private bool IsMine(SanctuaryGreenHouseBox.EType ofType, int box, int plot) =>
        SceneObject.Active && ofType == type && box == boxIndex && plot == plotIndex;

    private static BaseDef? SeedOf(string defId) =>
        defId.Length > 0 && BaseDef.GetDef(defId) is { } def && def.HasComponent<SeedItemDefComponent>() ? def : null;

    public void Plant(string inSeedDefId)
    {
        if (inSeedDefId.Length == 0)
            return;
        _seedDefId = inSeedDefId;
        if (SeedOf(inSeedDefId) is not { } seed)
            return;
        Grow(seed, CoreDateUtils.Now.AddSeconds(seed.GetComponent<SeedItemDefComponent>()!.growTime));
        Keep();
        Tell(LocalizationDefDefines.GREENHOUSE_PLANTED, seed);
        OnPlanted?.Invoke();
    }

    private void Grow(BaseDef seed, DateTime ripe)
    {
        Clear();
        _seedDefId = seed.defID ?? "";
        _growTime = seed.GetComponent<SeedItemDefComponent>()!.growTime;
        _timeToHarvest = ripe;
        var sapling = _sapling = new SceneObject("Sapling", SceneObject);
        UI3D_PlantTimer.ShowOver(sapling);
        seed.GetComponent<SeedSaplingGetModelDefComponent>()?.GetModel(sapling, sapling,
            model => model.OrNull()?.Add<SanctuaryGreenHouseSapling>().Setup(type, boxIndex, plotIndex), def: seed);
    }

    private void Clear()
    {
        CoreSharedUtils.DestroyChildren(Transform);
        (_sapling, _matured) = (null, null);
    }

    private void Keep()
    {
        if (IsKept && _timeToHarvest is { } ripe)
            GreenhouseSaves.Save(this, _seedDefId, ripe);
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (!_sapling.Exists() || _growTime is not { } growTime)
            return;
        // No plant needs longer than its seed says. Only a wrong date can have made it so.
        if (GetSecondsRemaining() > growTime + 1)
        {
            _timeToHarvest = CoreDateUtils.Now.AddSeconds(growTime);
            Keep();
        }
        float progress = growTime > 0 ? Maths.Clamp01((float)((growTime - GetSecondsRemaining()) / growTime)) : 1;
        _sapling.Transform.LocalScale = new Vector3(Maths.Lerp(SmallestSapling, 1, progress));
        if (progress < 1 || _matured.Exists())
            return;
        SpawnHarvestable();
        OnMatured?.Invoke();
    }

    private void SpawnHarvestable()
    {
        if (SeedOf(_seedDefId) is not { } seed || !seed.HasComponent<SeedMaturedBundleComponent>())
        {
            // Without a model, the plant stays small. Don't try again in each frame.
            _growTime = null;
            Dbg.LogError($"The seed {_seedDefId} has no ripe plant.");
            return;
        }
        _sapling!.Destroy();
        _sapling = null;
        var plant = _matured = new SceneObject("Harvestable", SceneObject);
        plant.Transform.LocalScale = new Vector3(HarvestableSize);
        seed.GetComponent<SeedMaturedGetModelDefComponent>()?.GetModel(plant, plant, model =>
        {
            model.OrNull()?.GetInChildren<SanctuaryGreenHouseMatured>(inactive: true).OrNull()?.Setup(type, boxIndex, plotIndex);
            if (_timeToHarvest is { } ripe && _told.Add((boxIndex, plotIndex, ripe)))
                Tell(LocalizationDefDefines.GREENHOUSE_MATURED, seed);
        }, def: seed);
    }

    public void Harvest()
    {
        OnHarvested?.Invoke();
        _timeToHarvest = null;
        Clear();
        if (IsKept)
            GreenhouseSaves.Forget(this);
        NotificationManager.instance.OrFail().AddSystemNotification(
            new Notification(LocalizationChartData.GetString(LocalizationDefDefines.GREENHOUSE_HARVESTED), null));
    }

    private void OnWatered(SanctuaryGreenhouseTempServer_Water _)
    {
        // Water doesn't change a ripe plant. With another date, it would count as a new one, and be announced again.
        if (!SceneObject.Active || CanHarvest() || _timeToHarvest is not { } ripe || _growTime is not { } growTime)
            return;
        _timeToHarvest = ripe.AddSeconds(-MathF.Ceiling(growTime * WateringShare));
        Keep();
    }

    private static void Tell(string textId, BaseDef seed)
    {
        string name = seed.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? seed.defName;
        NotificationManager.instance.OrFail().AddSystemNotification(
            new Notification(LocalizationChartData.Format(textId, name), null) { isLogged = true });
    }
}
