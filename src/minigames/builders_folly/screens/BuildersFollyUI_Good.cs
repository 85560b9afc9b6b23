using static BuildersFollyResource;

/// <summary>A material or product with its name and colour.</summary>
public class BuildersFollyUI_Good : BehaviourBase
{
    public BuildersFollyUIManager screens;
    public Picture resourceIcon;
    public Label resourceName;

    /// <summary>A spot in the colour of dyed products.</summary>
    public Graphic dye;

    /// <summary>Shown in place of something that is missing.</summary>
    public SceneObject none;

    /// <summary>The station that makes the product.</summary>
    public Picture stationIcon;

    /// <summary>True in recipes.</summary>
    public bool showsStation;
    [Runtime] public BuildersFollyResource? recipeResource;

    public void Show(BuildersFollyResource? good, EResourceColor color)
    {
        recipeResource = good.OrNull();
        resourceIcon.SceneObject.SetActive(good.Exists());
        none.SetActive(!good.Exists());
        screens.ShowDye(dye, good.Exists() ? color : EResourceColor.White);
        resourceIcon.Sprite = good.OrNull()?.resourceImage;
        resourceName.Text = good.Exists()
            ? BuildersFollyUIManager.GetColorText(good, color) : LocalizationChartData.GetString(LocalizationDefDefines.YARD_NOTHING);
        var station = showsStation && good.Exists() ? BuildersFollyGame.instance!.buildersFollyData.GetStationIconSprite(good.requiredStation) : null;
        stationIcon.Sprite = station;
        stationIcon.SceneObject.SetActive(station.Exists());
    }

    /// <summary>Shows how this ingredient is made.</summary>
    [Callable]
    public void BtnClicked_ResourceIcon()
    {
        if (recipeResource.OrNull() is { } good)
            screens.recipeWindow.ShowRecipe(good, inReversing: false);
    }
}
