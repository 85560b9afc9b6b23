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
