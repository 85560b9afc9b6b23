/// <summary>A label that keeps its own look, whatever the theme says.</summary>
public class TextOverride : Label;
