/// <summary>News of the game server about itself, such as a restart in some minutes.</summary>
public class SystemAnnouncementMessage : ServerMessage
{
    /// <summary>In place of a text: the client must start anew.</summary>
    public const string ForceRelogin = "__FORCE_RELOGIN__";

    /// <summary>In place of a text: the server can't store anything, so the connection ends.</summary>
    public const string DiskFull = "__DISK_FULL__";

    /// <summary>In place of a text: the player has done nothing for too long, so the connection ends.</summary>
    public const string Idle = "__IDLE__";

    private const char Separator = '|';

    public SystemAnnouncementMessage(string localizationDefId, string? minutes = null) =>
        (LocalizationDefId, MinutesString) = (localizationDefId, minutes);

    public SystemAnnouncementMessage(INetMessageReader data) : base(data)
    {
        string[] parts = data.ReadString().Split(Separator, 2);
        LocalizationDefId = parts[0];
        MinutesString = parts.Length > 1 ? parts[1] : null;
    }

    public string LocalizationDefId { get; }

    /// <summary>What follows the first "|": minutes for the text's placeholder, or more of the owner's words. Null if nothing follows.</summary>
    public string? MinutesString { get; }

    public override void Write(INetMessageWriter fields) =>
        fields.WriteString(MinutesString is null ? LocalizationDefId : LocalizationDefId + Separator + MinutesString);
}

/// <summary>A message of the game server that opens at once.</summary>
public class SystemPopupMessage : ServerMessage
{
    public SystemPopupMessage(string localizationDefId) => LocalizationDefId = localizationDefId;

    public SystemPopupMessage(INetMessageReader data) : base(data) => LocalizationDefId = data.ReadString();

    public string LocalizationDefId { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(LocalizationDefId);
}
