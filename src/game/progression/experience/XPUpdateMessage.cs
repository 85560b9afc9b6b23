using Completed = XPUpdateServerMessage.CompletedLevel;

/// <summary>A player has gained experience. The tag is the player's id.</summary>
public class XPUpdateMessage(string uuid, IPlayerLevel prevLevel, IPlayerLevel curLevel, List<Completed> completedLevels) : Message, ITaggedMessage
{
    public string UUID { get; } = uuid;
    public IPlayerLevel PrevLevel { get; private set; } = prevLevel;
    public IPlayerLevel CurLevel { get; private set; } = curLevel;

    /// <summary>The levels that the player has passed, the lowest first.</summary>
    public List<Completed> CompletedLevels { get; } = completedLevels;

    public int TotalXP => CurLevel.TotalXP;
    public int XPGained => CurLevel.TotalXP - PrevLevel.TotalXP;

    public string GetTag() => UUID;

    /// <summary>Adds another message of the same player, so that one tells of both.</summary>
    public void Aggregate(XPUpdateMessage inAdditionalMessage)
    {
        if (inAdditionalMessage.PrevLevel.TotalXP < PrevLevel.TotalXP)
            PrevLevel = inAdditionalMessage.PrevLevel;
        if (inAdditionalMessage.CurLevel.TotalXP > CurLevel.TotalXP)
            CurLevel = inAdditionalMessage.CurLevel;
        CompletedLevels.AddRange(inAdditionalMessage.CompletedLevels);
    }
}
