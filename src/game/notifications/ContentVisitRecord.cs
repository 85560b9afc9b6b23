/// <summary>Remembers when the player last looked at something.</summary>
public class ContentVisitRecord
{
    public DateTime? LastVisitTime { get; protected set; }
}

/// <summary>The player has looked at something.</summary>
public class ContentVisitedMessage(string contentName) : Message
{
    public string ContentName { get; } = contentName;
}
