/// <summary>What a popup does with the caller's function: it is called once, and its failure does not keep the popup open.</summary>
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
        Action? call = callback is { } told ? () => told(answer) : null;
        callback = null;
        Give(popup, ref call);
    }
}
