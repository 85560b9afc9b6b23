/// <summary>
/// The colours of models that players can dye. A model has up to four areas, each with a colour of its own. The shader gets the colours
/// from these parameters of the material.
/// </summary>
public static class ColorChannels
{
    public const int Count = 4;

    private static readonly int[] _parameters =
        [Names.Id("_ColorID1HSV"), Names.Id("_ColorID2HSV"), Names.Id("_ColorID3HSV"), Names.Id("_ColorID4HSV")];

    /// <summary>Sets the colours of the first areas. Further areas keep theirs.</summary>
    public static void SetColors(this Material material, params ReadOnlySpan<HSVColor> colors)
    {
        for (int i = 0; i < Math.Min(colors.Length, Count); i++)
            material.SetVector(_parameters[i], colors[i].ToVector4());
    }
}
