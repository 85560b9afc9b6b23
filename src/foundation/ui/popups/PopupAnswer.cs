/// <summary>
/// Calls the function that waits for a popup's answer, and closes the popup. The function is called only once, and the popup
/// closes even if it fails.
/// </summary>
public static class PopupAnswer
{
    public static void Give(UI_Window popup, ref Action? callback)
    {
        var call = callback;
        callback = null;
        try
        {
            call?.Invoke();
        }
        finally
        {
            popup.Close(false);
        }
    }

    public static void Give(UI_Window popup, ref Action<bool>? callback, bool answer)
    {
        Action? call = callback is { } respond ? () => respond(answer) : null;
        callback = null;
        Give(popup, ref call);
    }
}
