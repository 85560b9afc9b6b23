using static BuildersFollyData;

/// <summary>Something that workers carry: a raw material or the product of a station.</summary>
public class BuildersFollyResource : Asset
{
    /// <summary>Which of several products of the same ingredient this is.</summary>
    public enum EResourceOption { _1 = 0, _2 = 1, _3 = 2 }

    /// <summary>White is undyed. No goal asks for mixed colours.</summary>
    public enum EResourceColor { White = 0, Red = 1, Blue = 2, Green = 3, Yellow = 4, Mixed = 5 }

    public Sprite? resourceImage;
    [ChartDef("Localization")] public string Resource_Name = "";
    [ChartDef("Localization")] public string Resource_Description = "";

    /// <summary>The station that makes it. None for junk, which no station takes.</summary>
    public EStationType requiredStation;

    /// <summary>The model on resource tiles.</summary>
    public SceneObject? tilePrefab;
    public EResourceColor resourceColor;
    public EResourceOption resourceOption;

    /// <summary>The ingredients: none for a raw material, two for what a Build station makes, otherwise one.</summary>
    public BuildersFollyResource[] input = [];
    public bool canBeDyed = true;

    public string ResourceName => BaseDef.GetDef(Resource_Name, false) is null
        ? Resource_Name + " is missing its localization entry"
        : LocalizationChartData.GetString(Resource_Name);
}
