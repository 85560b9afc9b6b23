/// <summary>
/// The colours of models that players can dye. A model has up to four areas, each with a colour of its own. The shader gets the colours
/// from these parameters of the material.
/// </summary>
public static class ColorChannels
{
    public const int Count = 4;

    private static readonly int[] _parameters =
        [Names.Id("_ColorID1HSV"), Names.Id("_ColorID2HSV"), Names.Id("_ColorID3HSV"), Names.Id("_ColorID4HSV")];

    private static readonly int[] _undyedParameters =
        [Names.Id("_Undyed1HSV"), Names.Id("_Undyed2HSV"), Names.Id("_Undyed3HSV"), Names.Id("_Undyed4HSV")];

    /// <summary>The alpha value by which the shader knows colours that shine by themselves. All others have 1.</summary>
    private const float Shining = 2;

    /// <summary>Sets the colours of the first areas. Further areas keep theirs.</summary>
    public static void SetColors(this Material material, params ReadOnlySpan<HSVColor> colors)
    {
        // Dyed things only remember their colours, not the dyes. No other dye has exactly this colour.
        var glow = BaseDef.GetDefComponent<ColorDefComponent>(CraftableItemDefDefines.DYE_GLOW)?.color;
        for (int i = 0; i < Math.Min(colors.Length, Count); i++)
            material.SetVector(_parameters[i], colors[i].ToVector4() with { W = colors[i] == glow ? Shining : 1 });
    }

    /// <summary>Things for homes are painted in their usual colours. Their shader must know these to replace them by dyes.</summary>
    public static void SetUndyedColors(this Material material, ColorableDefComponent colors)
    {
        if (!material.Has(_undyedParameters[0]))
            return;
        HSVColor[] all = [colors.color1HSVDefault, colors.color2HSVDefault, colors.color3HSVDefault, colors.color4HSVDefault];
        for (int i = 0; i < colors.channelCount; i++)
            material.SetVector(_undyedParameters[i], all[i].ToVector4());
    }
}
