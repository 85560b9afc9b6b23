// Messages inside the client about requests of a home's owner.

public class DenStateUpdateRequestedMessage(UpdateItem[]? itemsToUpdate, RemoveItem[]? itemsToRemove) : Message
{
    /// <summary>
    /// Either array may be null, so a receiver must check before it loops.
    /// </summary>
    public readonly UpdateItem[]? itemsToUpdate = itemsToUpdate;
    public readonly RemoveItem[]? itemsToRemove = itemsToRemove;
}

public class SanctuaryUpgradeStartRequestedMessage(int stage, int[] enlargedAreaIndexes) : Message
{
    public readonly int stage = stage;
    /// <summary>
    /// Holds the sender's own array, not a copy, so a later change to an element shows here too.
    /// </summary>
    public readonly int[] enlargedAreaIndexes = enlargedAreaIndexes;
}

public class SanctuaryUpgradeCompleteRequestedMessage(string vazozorId) : Message
{
    public readonly string vazozorId = vazozorId;
}

/// <summary>
/// These four carry no data; the type alone tells the outcome.
/// </summary>
public class SanctuaryUpgradeStartSuccessMessage : Message;
public class SanctuaryUpgradeStartFailedMessage : Message;
public class SanctuaryUpgradeCompleteSuccessMessage : Message;
public class SanctuaryUpgradeCompleteFailedMessage : Message;
