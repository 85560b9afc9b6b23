/// <summary>The strengths of a creature that players meet in quests.</summary>
public class QuestNPCDataDef : BaseDef
{
    public int hitpoints;
    public int defense;
    public int xpValue;

    /// <summary>The time between two of them appearing, in milliseconds.</summary>
    public int spawnDelayMilis;
    public int spawnMinTrigger;
    public int spawnTotal;
    public int damageTouch;
    public int level;
    public bool attackable;

    /// <summary>
    /// The columns are named by plain texts that the compiler cannot check. Some differ from their
    /// fields: HP fills hitpoints, and SpawnDelayMS fills spawnDelayMilis, where 1500 means 1.5
    /// seconds.
    /// </summary>
    public override void LoadEntry()
    {
        base.LoadEntry();
        hitpoints = LoadInt("HP");
        defense = LoadInt("Defense");
        xpValue = LoadInt("XPValue");
        spawnDelayMilis = LoadInt("SpawnDelayMS");
        spawnMinTrigger = LoadInt("SpawnMinTrigger");
        spawnTotal = LoadInt("SpawnTotal");
        damageTouch = LoadInt("DamageTouch");
        level = LoadInt("Level");
        attackable = LoadBool("Attackable");
    }
}

/// <summary>
/// These names match the texts in LoadEntry, not the names of the fields. A new column needs an
/// entry here, a field and a line in LoadEntry; renaming only a field leaves the chart as it is.
/// </summary>
[ChartColumn("HP"), ChartColumn("Defense"), ChartColumn("XPValue"), ChartColumn("SpawnDelayMS"), ChartColumn("SpawnMinTrigger")]
[ChartColumn("SpawnTotal"), ChartColumn("DamageTouch"), ChartColumn("Level"), ChartColumn("Attackable")]
public class QuestNPCDataChartData : ChartDataObject<QuestNPCDataDef, QuestNPCDataChartData>;
