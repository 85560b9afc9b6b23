/// <summary>What the server tells of a player's creature: the end of its info message.</summary>
public class ActorInfoMessageData
{
    public ActorInfo Info { get; }
    public string OwnerUserDisplayName { get; }

    /// <summary>The player looks for others to do a quest with.</summary>
    public bool IsHostingGroupTeam { get; }
    public string? HostingQuestDefId { get; }

    /// <exception cref="ArgumentException">The look can't be read; the log has its text.</exception>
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
