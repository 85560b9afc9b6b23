/// <summary>When the player last opened some content.</summary>
public class ContentVisitRecord
{
    public DateTime? LastVisitTime { get; protected set; }
}

/// <summary>Sent when the player has opened some content.</summary>
public class ContentVisitedMessage(string contentName) : Message
{
    public string ContentName { get; } = contentName;
}
