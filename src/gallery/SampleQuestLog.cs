/// <summary>A quest of the sample quest log.</summary>
public sealed class TestLinearQuestData(ILinearQuestListData questList) : ILinearQuestData
{
    public string QuestDefId { get; init; } = Guid.Empty.ToString();
    public string QuestName { get; init; } = "";
    public string QuestGiverName { get; init; } = "";
    public string QuestDescription { get; init; } = "";
    public string QuestGiverIconDefId { get; init; } = "";
    public string QuestIconDefId { get; init; } = "";
    public string BannerDefId { get; init; } = "";
    /// <summary>
    /// True for one quest at most, the first that isn't completed. It is worked out on each read,
    /// so completing that quest unlocks the next without another step.
    /// </summary>
    public bool IsUnlocked => questList.CurrentAvailableQuest == this;
    public bool IsCompleted => MarkAsComplete;
    public SocialExpanseArea QuestSocialExpanseArea { get; init; } = SocialExpanseArea.NONE;
    public bool MarkAsComplete { get; set; }
}

/// <summary>Many quests with made-up names, to see how a long quest log looks and scrolls.</summary>
public sealed class TestLinearQuestListData : ILinearQuestListData
{
    private const int Least = 20, Most = 50;

    private static readonly string[] _banners = ["", ImageDefDefines.CHALLENGE_DOVUDIBANNER, ImageDefDefines.CHALLENGE_DAZUZODBANNER];
    private static readonly string[] _icons = [ImageDefDefines.QUESTLAND_COAST, ImageDefDefines.QUESTLAND_FOREST, ImageDefDefines.QUESTLAND_SWAMP];

    public TestLinearQuestListData()
    {
        // Only characters with a name component are kept, because the name is read below without a
        // check. At least one must exist.
        var givers = ActorNPCChartData.AllDefs.FindAll(static def => def.GetComponent<LocalizedNameDefComponent>() is not null);
        // The cast cuts off fractions: 30 quests and a share of 0.45 give 13 done. As the share
        // stays at or below 0.75, some quests are left open.
        int count = Rng.Range(Least, Most), done = (int)(count * Rng.Range(0.25f, 0.75f));
        for (int i = 1; i <= count; i++)
        {
            var giver = givers[Rng.Range(0, givers.Count)];
            // The quest keeps a reference to this unfinished list, but asks it only when
            // IsUnlocked is read. Quests 1 to done are completed, so the one after them is the
            // current quest. Icons are random, while banners take turns by number.
            Quests.Add(new TestLinearQuestData(this)
            {
                QuestName = $"Quest #{i}", QuestDescription = $"Description of Quest #{i}", MarkAsComplete = i <= done,
                QuestGiverName = giver.GetComponent<LocalizedNameDefComponent>()!.LocalizedName,
                QuestGiverIconDefId = giver.GetComponent<Icon2DDefComponent>()?.imageDefID ?? "",
                QuestIconDefId = _icons[Rng.Range(0, _icons.Length)], BannerDefId = _banners[i % _banners.Length],
            });
        }
    }

    public List<ILinearQuestData> Quests { get; } = [];
    /// <summary>
    /// Relies on the order of Quests. It is null once all are completed, and then no quest counts
    /// as unlocked.
    /// </summary>
    public ILinearQuestData? CurrentAvailableQuest => Quests.Find(static quest => !quest.IsCompleted);
}

/// <summary>Fills the quest log with the sample.</summary>
public sealed class GalleryQuestLog : Behaviour
{
    [Authored] private SceneObject _page;

    protected override void OnUpdate()
    {
        // Tries again each frame until the manager exists, then switches itself off so that the
        // random sample is made only once.
        if (QuestManager.instance.OrNull() is not { } manager)
            return;
        Enabled = false;
        manager.LinearQuestListData = new TestLinearQuestListData();
        // Comes after the data is set, so that whatever the page does on activation already finds
        // the sample quests.
        _page.SetActive(true);
    }
}
