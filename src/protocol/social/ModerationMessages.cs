/// <summary>A report about a player who spoils the game for others.</summary>
public class ReportPlayerRequest : ServerMessage
{
    public ReportPlayerRequest(string reportedUserId, string category, string reason) =>
        (ReportedUserId, Category, Reason) = (reportedUserId, category, reason);

    public ReportPlayerRequest(INetMessageReader data) : base(data) =>
        (ReportedUserId, Category, Reason) = (data.ReadString(), data.ReadString(), XtText.FromField(data.ReadString()));

    public string ReportedUserId { get; }
    public string Category { get; }
    public string Reason { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(ReportedUserId).WriteString(Category).WriteString(Reason);
}

/// <summary>The penalties that moderators can give a player, as the game server names them.</summary>
public static class DisciplineType
{
    public const string Chat = "fc";
    public const string TradeAndGifting = "fg";
    public const string Suspension = "fb";
}

/// <summary>A penalty against the player begins or ends.</summary>
public class DisciplineMessage : ServerMessage
{
    public const int Forever = -1;

    public DisciplineMessage(string type, bool isOn, int expiresInSeconds, int reason) =>
        (DisciplineType, IsOn, ExpiresInSeconds, ReasonNumber) = (type, isOn, expiresInSeconds, reason);

    public DisciplineMessage(INetMessageReader data) : base(data) =>
        (DisciplineType, IsOn, ExpiresInSeconds, ReasonNumber) = (data.ReadString(), data.ReadBool(), data.ReadInt(), data.ReadInt());

    public string DisciplineType { get; }
    public bool IsOn { get; }

    /// <summary><see cref="Forever"/> if the penalty has no known end.</summary>
    public int ExpiresInSeconds { get; }

    /// <summary>The client has names for these numbers.</summary>
    protected int ReasonNumber { get; }

    public override void Write(INetMessageWriter fields) =>
        fields.WriteString(DisciplineType).WriteBool(IsOn).WriteInt(ExpiresInSeconds).WriteInt(ReasonNumber);
}

/// <summary>
/// What keeps the player from answering others. <see cref="Watching_Video"/> stands for talks and films: the player can still answer, but
/// nobody takes them away.
/// </summary>
public enum NotificationStatus { None = 0, Minigame = 1, Trading = 2, Watching_Video = 3 }

public class SetBusyRequest : ServerMessage
{
    public SetBusyRequest(NotificationStatus status) => Status = status;

    public SetBusyRequest(INetMessageReader data) : base(data) => Status = (NotificationStatus)data.ReadInt();

    public NotificationStatus Status { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteInt((int)Status);
}

/// <summary>Whether the server has taken over what it was told.</summary>
public abstract class FacilitatorAnswer : ServerMessage
{
    protected FacilitatorAnswer(bool success) => this.success = success;

    protected FacilitatorAnswer(INetMessageReader data) : base(data) => success = data.ReadBool();

    public readonly bool success;

    public override void Write(INetMessageWriter fields) => fields.WriteBool(success);
}

[RoutedMessage(XtCmd.FacilitatorReport)]
public class FacilitatorReportUserMessage : FacilitatorAnswer
{
    public FacilitatorReportUserMessage(bool success) : base(success) { }

    public FacilitatorReportUserMessage(INetMessageReader data) : base(data) { }
}

[RoutedMessage(XtCmd.FacilitatorSetBusy)]
public class FacilitatorSetBusyMessage : FacilitatorAnswer
{
    public FacilitatorSetBusyMessage(bool success) : base(success) { }

    public FacilitatorSetBusyMessage(INetMessageReader data) : base(data) { }
}

[RoutedMessage(XtCmd.FacilitatorDebugDisconnect)]
public class FacilitatorDebugDisconnect(INetMessageReader data) : FacilitatorAnswer(data);
