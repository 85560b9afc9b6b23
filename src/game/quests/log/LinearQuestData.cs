/// <summary>An entry of the quest log. Players do its quests one after another.</summary>
public interface ILinearQuestData
{
    string QuestDefId { get; }
    string QuestName { get; }
    string QuestGiverName { get; }
    string QuestDescription { get; }
    string QuestGiverIconDefId { get; }
    string QuestIconDefId { get; }

    /// <summary>The banner of the side for which players compete. Empty if the quest is for no side.</summary>
    string BannerDefId => "";

    /// <summary>True for the quest that the player can do now.</summary>
    bool IsUnlocked { get; }
    bool IsCompleted { get; }
    SocialExpanseArea QuestSocialExpanseArea { get; }
    bool MarkAsComplete { get; set; }
}

public interface ILinearQuestListData
{
    List<ILinearQuestData> Quests { get; }

    /// <summary>The first quest that isn't completed. Null if all are.</summary>
    ILinearQuestData? CurrentAvailableQuest { get; }
}

/// <summary>A quest that belongs to an area of the world.</summary>
public class LinearQuestData(ILinearQuestListData list, SocialExpanseDefComponent def, bool isCompleted) : ILinearQuestData
{
    public string QuestDefId => def.defID;
    public string QuestName => def.def.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "Name Missing";
    public string QuestGiverName => def.QuestGiverName;
    public string QuestDescription => def.def.GetComponent<LocalizedDescriptionDefComponent>()?.Description ?? "Description Missing";
    public string QuestGiverIconDefId => def.questGiverIconDefId;
    public SocialExpanseArea QuestSocialExpanseArea => def.socialExpanseArea;

    public string QuestIconDefId => def.socialExpanseArea switch
    {
        SocialExpanseArea.SWAMP => ImageDefDefines.QUESTLAND_SWAMP,
        SocialExpanseArea.FOREST => ImageDefDefines.QUESTLAND_FOREST,
        SocialExpanseArea.REDTUNDRA => ImageDefDefines.QUESTLAND_COAST,
        _ => ImageDefDefines.DIALOG_NOPORTRAIT,
    };

    public bool IsUnlocked => list.CurrentAvailableQuest == this;
    public bool IsCompleted => MarkAsComplete;
    public bool MarkAsComplete { get; set; } = isCompleted;
}

/// <summary>A quest that leads through several lands.</summary>
public class LongQuestData(ILinearQuestListData list, QuestDefComponent def, bool isCompleted) : ILinearQuestData
{
    public string QuestDefId => def.defID;
    public string QuestName => def.LocTitle?.localizedString ?? "Name Missing";
    public string QuestGiverName => def.LocGiverName?.localizedString ?? "Name Missing";
    public string QuestDescription => def.LocDescription?.localizedString ?? "Description Missing";
    public string QuestGiverIconDefId => def.gameImageDefId;
    public string QuestIconDefId => def.iconImageDefId;
    public string BannerDefId => def.ChallengeBannerDefId;
    public SocialExpanseArea QuestSocialExpanseArea => SocialExpanseArea.NONE;
    public bool IsUnlocked => list.CurrentAvailableQuest == this;
    public bool IsCompleted => MarkAsComplete;
    public bool MarkAsComplete { get; set; } = isCompleted;
}
