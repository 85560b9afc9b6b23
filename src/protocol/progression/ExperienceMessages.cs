/// <summary>A player has gained experience. Goes to everybody who sees the player.</summary>
[RoutedMessage(XtCmd.XPUpdate)]
public class XPUpdateServerMessage : ServerMessage
{
    /// <summary>A level, and how far the player has come in it.</summary>
    public class CurrentLevel
    {
        public int level, xp, requiredXP;
    }

    public class PreviousLevel : CurrentLevel;

    public class CompletedLevel
    {
        public int level, requiredXP;

        /// <summary>Null if the level gives nothing.</summary>
        public Reward? reward;
    }

    /// <summary>A present, which is in the player's bag already.</summary>
    public class Reward
    {
        public int rewardItemDefId, rewardQuantity;
        public string rewardItemId = "";
    }

    public string userUUID = "";

    /// <summary>All experience that the player has ever gained, including <see cref="gainedXP"/>.</summary>
    public int totalXP;
    public int gainedXP;
    public CurrentLevel currentLevel = new();
    public PreviousLevel previousLevel = new();

    /// <summary>The levels that the player has just passed, the lowest first.</summary>
    public List<CompletedLevel> completedLevels = [];

    public XPUpdateServerMessage() { }

    public XPUpdateServerMessage(INetMessageReader data) : base(data)
    {
        (userUUID, totalXP, gainedXP) = (data.ReadString(), data.ReadInt(), data.ReadInt());
        (currentLevel.level, currentLevel.xp, currentLevel.requiredXP) = (data.ReadInt(), data.ReadInt(), data.ReadInt());
        (previousLevel.level, previousLevel.xp, previousLevel.requiredXP) = (data.ReadInt(), data.ReadInt(), data.ReadInt());
        for (int left = data.ReadInt(); left > 0; left--)
        {
            var completed = new CompletedLevel { level = data.ReadInt(), requiredXP = data.ReadInt() };
            if (data.ReadBool())
                completed.reward = new Reward { rewardItemDefId = data.ReadInt(), rewardQuantity = data.ReadInt(), rewardItemId = data.ReadString() };
            completedLevels.Add(completed);
        }
    }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteString(userUUID).WriteInt(totalXP).WriteInt(gainedXP);
        fields.WriteInt(currentLevel.level).WriteInt(currentLevel.xp).WriteInt(currentLevel.requiredXP);
        fields.WriteInt(previousLevel.level).WriteInt(previousLevel.xp).WriteInt(previousLevel.requiredXP);
        fields.WriteInt(completedLevels.Count);
        foreach (var completed in completedLevels)
        {
            fields.WriteInt(completed.level).WriteInt(completed.requiredXP).WriteBool(completed.reward is not null);
            if (completed.reward is { } reward)
                fields.WriteInt(reward.rewardItemDefId).WriteInt(reward.rewardQuantity).WriteString(reward.rewardItemId);
        }
    }
}
