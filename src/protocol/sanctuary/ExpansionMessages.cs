/// <summary>The owner lets a worker build a room or enlarge one, or switches rooms on and off.</summary>
public class SanctuaryUpgradeStartRequest : ServerMessage
{
    public SanctuaryUpgradeStartRequest(int stage, int[] enlargedAreas) => (Stage, EnlargedAreas) = (stage, enlargedAreas);

    public SanctuaryUpgradeStartRequest(INetMessageReader data) : base(data) => (Stage, EnlargedAreas) = (data.ReadInt(), data.ReadIntArray());

    /// <summary>The last room that the house shall have.</summary>
    public int Stage { get; }

    /// <summary>1 for each room that shall be large, else 0.</summary>
    public int[] EnlargedAreas { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteInt(Stage).WriteInt(EnlargedAreas.Length).WriteArray(EnlargedAreas);
}

/// <summary>Whether the work has begun.</summary>
public class HandleSanctuaryUpgradeStart : SanctuaryStatusMessage
{
    public HandleSanctuaryUpgradeStart(bool isDone) : base(isDone) { }

    public HandleSanctuaryUpgradeStart(INetMessageReader data) : base(data) { }
}

/// <summary>Whether the finished work is now part of the house.</summary>
public class HandleSanctuaryUpgradeComplete : SanctuaryStatusMessage
{
    public HandleSanctuaryUpgradeComplete(bool isDone) : base(isDone) { }

    public HandleSanctuaryUpgradeComplete(INetMessageReader data) : base(data) { }
}

/// <summary>Whether the player has got a new home.</summary>
[RoutedMessage(XtCmd.SanctuaryPurchase)]
public class SanctuaryPurchaseResponse : SanctuaryStatusMessage
{
    public SanctuaryPurchaseResponse(bool isDone) : base(isDone) { }

    public SanctuaryPurchaseResponse(INetMessageReader data) : base(data) { }

    public bool Success => status;
}
