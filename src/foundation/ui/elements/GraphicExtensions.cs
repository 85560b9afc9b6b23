/// <summary>Shortcuts for the engine's visible elements.</summary>
[NotYetUsed("The game sets Color itself.")]
public static class GraphicExtensions
{
    public static void SetAlpha(this Graphic inGraphic, float inAlphaValue) => inGraphic.Color = inGraphic.Color.WithAlpha(inAlphaValue);
}
