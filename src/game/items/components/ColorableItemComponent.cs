/// <summary>The colours of an item that players can dye. An item has up to four areas, called channels.</summary>
public class ColorableItemComponent : ItemComponent
{
    public HSVColor color1HSV = new(1, 1, 1);
    public HSVColor color2HSV = new(1, 1, 1);
    public HSVColor color3HSV = new(1, 1, 1);
    public HSVColor color4HSV = new(1, 1, 1);

    private static readonly HSVColor _white = new(Color.White);
    private ColorableDefComponent? _colorableDefComponent;

    private ColorableDefComponent? ColorableDefComponent => _colorableDefComponent ??= item.GetDefComponent<ColorableDefComponent>();

    public int AvailableChannels => ColorableDefComponent?.channelCount ?? ColorChannels.Count;

    public HSVColor Color1HSVDefault => GetDefaultColor(0);
    public HSVColor Color2HSVDefault => GetDefaultColor(1);
    public HSVColor Color3HSVDefault => GetDefaultColor(2);
    public HSVColor Color4HSVDefault => GetDefaultColor(3);

    public HSVColor GetDefaultColor(int inChannelIndex) => (ColorableDefComponent, inChannelIndex) switch
    {
        ({ } def, 0) => def.color1HSVDefault,
        ({ } def, 1) => def.color2HSVDefault,
        ({ } def, 2) => def.color3HSVDefault,
        ({ } def, 3) => def.color4HSVDefault,
        _ => _white,
    };

    public HSVColor GetColor(int inChannelIndex) => inChannelIndex switch
    {
        0 => color1HSV,
        1 => color2HSV,
        2 => color3HSV,
        3 => color4HSV,
        _ => _white,
    };

    /// <summary>Whether any channel has another colour than at first.</summary>
    public bool IsDyed
    {
        get
        {
            for (int i = 0; i < AvailableChannels; i++)
            {
                if (GetColor(i) != GetDefaultColor(i))
                    return true;
            }
            return false;
        }
    }

    public bool HasColorsOf(ColorableItemComponent inOther)
    {
        for (int i = 0; i < AvailableChannels; i++)
        {
            if (GetColor(i) != inOther.GetColor(i))
                return false;
        }
        return true;
    }

    /// <summary>Does nothing for a channel that the item does not have.</summary>
    public void SetColor(HSVColor inColor, int inChannelIndex)
    {
        if (inChannelIndex < AvailableChannels)
            Store(inColor, inChannelIndex);
    }

    private void Store(HSVColor inColor, int inChannelIndex)
    {
        switch (inChannelIndex)
        {
            case 0: color1HSV = inColor; break;
            case 1: color2HSV = inColor; break;
            case 2: color3HSV = inColor; break;
            case 3: color4HSV = inColor; break;
        }
    }

    /// <summary>Creates an item in the original colours of its definition, for display only. The server doesn't know it.</summary>
    public static ColorableItemComponent CreateFromDef(BaseDef inDef)
    {
        var item = new Item(inDef.GetComponent<ItemDefComponent>()?.itemType ?? ItemType.None, inDef);
        var component = item.AddComponent<ColorableItemComponent>(false);
        if (inDef.HasComponent<ColorableDefComponent>())
            component.SetDefaultColors();
        return component;
    }

    /// <summary>Copies an item, so that colours can be tried on it. The copy of an item that can't be dyed has colours, too.</summary>
    public static ColorableItemComponent CopyOf(Item inItem)
    {
        var copy = new Item(inItem.ToJson());
        if (copy.GetComponent<ColorableItemComponent>() is { } colors)
            return colors;
        colors = copy.AddComponent<ColorableItemComponent>(false);
        colors.SetDefaultColors();
        return colors;
    }

    /// <summary>Gives all channels the colours that the item had at first.</summary>
    public void SetDefaultColors()
    {
        for (int i = 0; i < ColorChannels.Count; i++)
            Store(GetDefaultColor(i), i);
    }

    public void ApplyColorsToMaterial(Material? inMaterial)
    {
        if (!inMaterial.Exists())
        {
            Dbg.LogError("Attempting to apply colors to a null material");
            return;
        }
        inMaterial.SetColors(color1HSV, color2HSV, color3HSV, color4HSV);
    }

    public void ApplyColorsToRenderer(Visual? inTargetRenderer)
    {
        if (inTargetRenderer.Exists())
            ApplyColorsToMaterial(inTargetRenderer.OwnMaterial());
        else
            Dbg.LogError("Attempting to apply colors to a null renderer");
    }

    [NotYetUsed("The stage for items has a preview of its own.")]
    public void SetAndApplyColor(HSVColor inColor, int inChannelIndex, Visual? inTargetRenderer)
    {
        SetColor(inColor, inChannelIndex);
        if (inTargetRenderer.Exists())
            ApplyColorsToRenderer(inTargetRenderer);
    }

    /// <summary>Shows colours on a part of a creature without storing them. The stage for items has a preview of its own.</summary>
    [NotYetUsed("The stage for items has a preview of its own.")]
    public static void PreviewColorsOnRenderer(List<HSVColor> inColors, Visual? inTargetRenderer)
    {
        if (!inTargetRenderer.Exists() || inTargetRenderer.OwnMaterial() is not { } material || !material.Shader.Name.Contains("Actor"))
            return;
        material.SetColors([.. inColors]);
    }
}
