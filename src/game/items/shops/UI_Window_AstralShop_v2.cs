/// <summary>Not built yet: will be the shop for star fragments.</summary>
public class UI_Window_AstralShop_v2 : UI_Window
{
    /// <param name="inIAP">Whether to open the page with offers for real money.</param>
    public static void OpenWindow(bool inIAP) => CoreWindowManager.OpenWindow<UI_Window_AstralShop_v2>();
}
