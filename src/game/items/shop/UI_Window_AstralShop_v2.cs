/// <summary>The shop where star fragments are spent.</summary>
public class UI_Window_AstralShop_v2 : UI_Window
{
    /// <param name="inIAP">Begins with what costs real money.</param>
    public static void OpenWindow(bool inIAP) => CoreWindowManager.OpenWindow<UI_Window_AstralShop_v2>();
}
