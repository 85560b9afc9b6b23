/// <summary>A label that keeps its own look, whatever the theme says.</summary>
[NotYetUsed("For labels with a look of their own. No window has one.")]
public class TextOverride : Label;
