/// <summary>A plain text that content marks as one whose look is its own.</summary>
public class TextOverride : Label;
