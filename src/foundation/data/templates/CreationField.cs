/// <summary>A text that a developer gives for a new def.</summary>
/// <param name="Write">Takes the text as typed so far.</param>
public sealed record CreationField(string Label, Action<string> Write);
