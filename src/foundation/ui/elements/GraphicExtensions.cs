/// <summary>Shortcuts for the engine's visible elements.</summary>
public static class GraphicExtensions
{
    public static void SetAlpha(this Graphic inGraphic, float inAlphaValue) => inGraphic.Color = inGraphic.Color.WithAlpha(inAlphaValue);
}
