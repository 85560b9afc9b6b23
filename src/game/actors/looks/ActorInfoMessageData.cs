/// <summary>The part of the server's info message that only creatures of players have.</summary>
public class ActorInfoMessageData
{
    public ActorInfo Info { get; }
    public string OwnerUserDisplayName { get; }

    /// <summary>Whether the player is looking for others to join a quest.</summary>
    public bool IsHostingGroupTeam { get; }
    public string? HostingQuestDefId { get; }

    /// <exception cref="ArgumentException">The look can't be read. Its text is in the log.</exception>
    public ActorInfoMessageData(WorldObjectInfoMessage inInfoMessage)
    {
        var reader = inInfoMessage.Data ?? throw new ArgumentException("The message has no fields", nameof(inInfoMessage));
        var details = AvatarDetails.Read(reader);
        Info = ReadLook(details.Look);
        (OwnerUserDisplayName, IsHostingGroupTeam, HostingQuestDefId) = (details.Name, details.IsHostingGroupTeam, details.HostingQuestDefId);
    }

    private static ActorInfo ReadLook(string json)
    {
        try
        {
            return FieldJson.Read<ActorInfo>(json);
        }
        catch (Exception problem) when (problem is System.Text.Json.JsonException or FormatException or ArgumentException)
        {
            Dbg.LogError("Got bad actor info:" + json);
            throw new ArgumentException("The look can't be read", nameof(json), problem);
        }
    }
}
