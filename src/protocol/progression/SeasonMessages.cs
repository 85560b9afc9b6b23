/// <summary>The player has come nearer to the end of a challenge.</summary>
[RoutedMessage(XtCmd.SeasonPassChallengeUpdate)]
public class SeasonPassChallengeUpdateResponse : ServerMessage
{
    /// <summary>
    /// Without "this", each name would mean the parameter, and the properties would stay unset.
    /// </summary>
    public SeasonPassChallengeUpdateResponse(int progressCount, string challengeUUID, string defId, int requiredCount) =>
        (this.progressCount, this.challengeUUID, this.defId, this.requiredCount) = (progressCount, challengeUUID, defId, requiredCount);

    /// <summary>
    /// The tuple is evaluated from left to right, so the reads follow the order in Write.
    /// </summary>
    public SeasonPassChallengeUpdateResponse(INetMessageReader data) : base(data) =>
        (progressCount, challengeUUID, defId, requiredCount) = (data.ReadInt(), data.ReadString(), data.ReadDefId(), data.ReadInt());

    public int progressCount { get; }
    public string challengeUUID { get; }
    public string defId { get; }
    public int requiredCount { get; }

    /// <summary>
    /// The defId goes through WriteDefId and comes back through ReadDefId, while the UUID is a
    /// plain string. Each write has to keep its matching read.
    /// </summary>
    public override void Write(INetMessageWriter fields) =>
        fields.WriteInt(progressCount).WriteString(challengeUUID).WriteDefId(defId).WriteInt(requiredCount);
}

/// <summary>The player has finished a challenge and gets its points. Another challenge may take its place.</summary>
[RoutedMessage(XtCmd.SeasonPassChallengeComplete)]
public class SeasonPassChallengeCompleteResponse : ServerMessage
{
    /// <summary>
    /// Leaves hasNewChallenge false and both new ids empty, so Write stops after the first three
    /// fields.
    /// </summary>
    public SeasonPassChallengeCompleteResponse(int auraPointsAwarded, string challengeUUID, string defId) =>
        (this.auraPointsAwarded, this.challengeUUID, this.defId) = (auraPointsAwarded, challengeUUID, defId);

    public SeasonPassChallengeCompleteResponse(INetMessageReader data) : base(data)
    {
        (auraPointsAwarded, challengeUUID, defId) = (data.ReadInt(), data.ReadString(), data.ReadDefId());
        // No flag is sent: that more fields follow is itself the sign of a new challenge. Another
        // field added behind defId would therefore be taken for the UUID of a challenge.
        hasNewChallenge = data.HasNext;
        if (hasNewChallenge)
            (newChallengeUUID, newChallengeDefId) = (data.ReadString(), data.ReadDefId());
    }

    public int auraPointsAwarded { get; }
    public string challengeUUID { get; }
    public string defId { get; }
    public bool hasNewChallenge { get; }
    /// <summary>
    /// Stays empty, like newChallengeDefId, unless a received message brought a new challenge.
    /// </summary>
    public string newChallengeUUID { get; } = "";
    public string newChallengeDefId { get; } = "";

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteInt(auraPointsAwarded).WriteString(challengeUUID).WriteDefId(defId);
        // Sending the empty values too would make HasNext true for the receiver, which would then
        // report a new challenge.
        if (hasNewChallenge)
            fields.WriteString(newChallengeUUID).WriteDefId(newChallengeDefId);
    }
}

/// <summary>The player buys the missing points for all tiers up to this one.</summary>
public class SeasonPassPurchaseTierRequest : ServerMessage
{
    /// <summary>
    /// Three ints in a row, then two strings: swapped arguments still compile, so callers have to
    /// mind the order.
    /// </summary>
    public SeasonPassPurchaseTierRequest(int tier, int auraPoints, int starFragments, string tierDefId, string seasonDefId) =>
        (Tier, AuraPoints, StarFragments, TierDefId, SeasonDefId) = (tier, auraPoints, starFragments, tierDefId, seasonDefId);

    public SeasonPassPurchaseTierRequest(INetMessageReader data) : base(data) =>
        (Tier, AuraPoints, StarFragments, TierDefId, SeasonDefId) =
            (data.ReadInt(), data.ReadInt(), data.ReadInt(), data.ReadDefId(), data.ReadDefId());

    /// <summary>The number of the tier. The first one has number 1.</summary>
    public int Tier { get; }

    /// <summary>The missing points that the player has seen.</summary>
    public int AuraPoints { get; }

    /// <summary>The price that the player has seen.</summary>
    public int StarFragments { get; }
    public string TierDefId { get; }
    public string SeasonDefId { get; }

    /// <summary>
    /// The id of the tier goes before that of the season. Both are written the same way, so only
    /// their order tells them apart.
    /// </summary>
    public override void Write(INetMessageWriter fields) =>
        fields.WriteInt(Tier).WriteInt(AuraPoints).WriteInt(StarFragments).WriteDefId(TierDefId).WriteDefId(SeasonDefId);
}

/// <summary>Whether the player has got the tiers.</summary>
[RoutedMessage(XtCmd.SeasonPassPurchaseTier)]
public class SeasonPassPurchaseTierResponse : ServerMessage
{
    public SeasonPassPurchaseTierResponse(bool success) => Success = success;

    public SeasonPassPurchaseTierResponse(INetMessageReader data) : base(data) => Success = data.ReadSuccess();

    public bool Success { get; }

    /// <summary>
    /// Sent as a word, which the receiving constructor takes with ReadSuccess and not with
    /// ReadBool. Success.ToString() would give "True" and "False" with capitals instead.
    /// </summary>
    public override void Write(INetMessageWriter fields) => fields.WriteString(Success ? "true" : "false");
}
