/// <summary>Asks before the player's star fragments are spent.</summary>
public class UI_Window_AstralShopPurchaseConfirmation : UI_Window_YesNoPopup
{
    /// <summary>
    /// The question has a window type of its own, so the details window can close it by that type
    /// when it closes itself.
    /// </summary>
    public static void OpenWindow(string inTitle, string inMessage, string inYesBtnText, string inNoBtnText, Action<bool>? inResponseCallback) =>
        CoreWindowManager.OpenWindow<UI_Window_AstralShopPurchaseConfirmation>(
            popup => popup.Setup(inTitle, inMessage, inYesBtnText, inNoBtnText, inResponseCallback));
}
