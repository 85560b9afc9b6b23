/// <summary>Reports wrong settings of the client to developers.</summary>
public static class ErrorPopup
{
    /// <summary>Writes the text to the log as an error. Shows no popup.</summary>
    public static void OpenPopupWithText(string inText) => Dbg.LogError(inText);
}
