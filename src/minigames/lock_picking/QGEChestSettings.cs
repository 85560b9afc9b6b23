/// <summary>Names the definition of a chest, which says how hard its lock is to pick.</summary>
public class QGEChestSettings : BehaviourBase
{
    /// <summary>The width of a ring's opening. "Easy" is the widest. Disabled rings take no part.</summary>
    public enum RingSize { Disabled = -1, Expert = 0, Hard = 1, Medium = 2, Easy = 3 }

    /// <summary>How fast a ring turns, in degrees per second.</summary>
    public enum RingSpeed
    {
        Speed1 = 75,
        Speed2 = 90,
        Speed3 = 105,
        Speed4 = 120,
        Speed5 = 135,
        Speed6 = 150,
        Speed7 = 165,
        Speed8 = 180,
        Speed9 = 195,
        Speed10 = 210,
        Speed11 = 225,
    }

    [Authored, ShortForm(nameof(ringSize), nameof(ringSpeed))]
    public class RingInfo
    {
        [ChartEnum] public RingSize ringSize = RingSize.Easy;
        [ChartEnum] public RingSpeed ringSpeed = RingSpeed.Speed1;
    }

    /// <summary>One of the locks of a chest. Rings that take part come last.</summary>
    [Authored]
    public class ChestLevel
    {
        [ChartClass] public RingInfo ring1 = new();
        [ChartClass] public RingInfo ring2 = new();
        [ChartClass] public RingInfo ring3 = new();
        [ChartClass] public RingInfo ring4 = new();
        [ChartClass] public RingInfo ring5 = new();
        [ChartClass] public RingInfo ring6 = new();

        public IReadOnlyList<RingInfo> Rings => [ring1, ring2, ring3, ring4, ring5, ring6];
    }

    public const int kMaxRingsPerLevel = 6;

    [ChartDef("Global")] public string chestSettingsDefId = "";

    private QGEChestDefComponent? _chestSettingsDef;

    public QGEChestDefComponent? ChestSettings
    {
        get
        {
            if (chestSettingsDefId.Length > 0 && _chestSettingsDef?.defID != chestSettingsDefId)
                _chestSettingsDef = BaseDef.GetDefComponent<QGEChestDefComponent>(chestSettingsDefId);
            return _chestSettingsDef;
        }
    }

    public int GetLevelCount() => ChestSettings?.levels.Count ?? 0;

    /// <summary>The kind of chest: 0 for a bronze chest, 1 for silver, 2 for gold.</summary>
    public int GetChestTypeIndex() => GetLevelCount() - 1;

    public RingInfo? GetLevelRing(int level, int ring) =>
        (uint)ring < kMaxRingsPerLevel ? ChestSettings?.levels[level].Rings[ring] : null;

    public int GetLevelRingCount(int level) => ChestSettings?.levels[level].Rings.Count(static ring => ring.ringSize != RingSize.Disabled) ?? 0;
}
