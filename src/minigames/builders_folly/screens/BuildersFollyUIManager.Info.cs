using static BuildersFollyResource;

// Describes the station or material that the player has pressed, and how products are made.
public partial class BuildersFollyUIManager
{
    private static readonly string[] _inColor = ["", LocalizationDefDefines.YARD_INRED, LocalizationDefDefines.YARD_INBLUE,
        LocalizationDefDefines.YARD_INGREEN, LocalizationDefDefines.YARD_INYELLOW, LocalizationDefDefines.YARD_INMIXEDCOLORS];

    /// <summary>Deletes the station or path that the player has pressed.</summary>
    public SceneObject deleteButton;

    [Callable]
    public void BtnClicked_Delete() => inputManager.ClearClicked();

    /// <summary>The name of a product, with its colour if it is dyed.</summary>
    public static string GetColorText(BuildersFollyResource product, EResourceColor color) => color == EResourceColor.White
        ? product.ResourceName
        : LocalizationChartData.Format(_inColor[(int)color], product.ResourceName);
}
