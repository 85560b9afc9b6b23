public static class ErrorPopup
{
    /// <summary>Writes the text as an error line; nothing is shown.</summary>
    public static void OpenPopupWithText(string inText) => Dbg.LogError(inText);
}
