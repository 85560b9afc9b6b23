/// <summary>The player's opinion about the game.</summary>
public class FeedbackRequest : ServerMessage
{
    public FeedbackRequest(string category, string feedback) => (Category, Feedback) = (category, feedback);

    public FeedbackRequest(INetMessageReader data) : base(data) =>
        (Category, Feedback) = (XtText.FromField(data.ReadString()), XtText.FromField(data.ReadString()));

    public string Category { get; }
    public string Feedback { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(Category).WriteString(Feedback);
}

/// <summary>Whether the server has kept what the player wrote. It keeps a limited number of letters an hour from each player.</summary>
[RoutedMessage(XtCmd.AnalyticsFeedback)]
public class FeedbackResponse : ServerMessage
{
    public FeedbackResponse(bool isKept) => IsKept = isKept;

    public FeedbackResponse(INetMessageReader data) : base(data) => IsKept = data.ReadBool();

    public bool IsKept { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteBool(IsKept);
}
