// What windows tell the rest of the game. The tag is the window's class name. Screens that are no windows send the first
// and the last of opening and closing too, without tag and window.

/// <summary>Something happened to a window. Pooled: keep the window, not the message.</summary>
public abstract class WindowMessage : TaggedMessage
{
    protected WindowMessage(string tag, UI_Window? window) : base(tag) => Window = window;

    public UI_Window? Window { get; private set; }

    public void SetParams(string tag, UI_Window? window)
    {
        _tag = tag;
        Window = window;
    }

    public void ClearParams() => SetParams("", null);

    protected static T Fill<T>(T? pooled, string tag, UI_Window? window, Func<string, UI_Window?, T> make) where T : WindowMessage
    {
        if (pooled is null)
            return make(tag, window);
        pooled.SetParams(tag, window);
        return pooled;
    }

    protected void Free<T>(T message) where T : WindowMessage
    {
        ClearParams();
        CoreMessageManager.MessagePool.AddMessageToPool(message);
    }
}

/// <summary>The window begins to open.</summary>
public class WindowOpenedMessage(string tag = "", UI_Window? window = null) : WindowMessage(tag, window)
{
    public static WindowOpenedMessage Create(string tag, UI_Window? window) =>
        Fill(CoreMessageManager.MessagePool.RemoveMessageFromPool<WindowOpenedMessage>(), tag, window, static (t, w) => new(t, w));

    public override void ReturnToPool() => Free(this);
}

public class WindowOpenCompleteMessage(string tag = "", UI_Window? window = null) : WindowMessage(tag, window)
{
    public static WindowOpenCompleteMessage Create(string tag, UI_Window? window) =>
        Fill(CoreMessageManager.MessagePool.RemoveMessageFromPool<WindowOpenCompleteMessage>(), tag, window, static (t, w) => new(t, w));

    public override void ReturnToPool() => Free(this);
}

/// <summary>The window begins to close.</summary>
public class WindowClosedMessage(string tag = "", UI_Window? window = null) : WindowMessage(tag, window)
{
    public static WindowClosedMessage Create(string tag, UI_Window? window) =>
        Fill(CoreMessageManager.MessagePool.RemoveMessageFromPool<WindowClosedMessage>(), tag, window, static (t, w) => new(t, w));

    public override void ReturnToPool() => Free(this);
}

public class WindowCloseCompleteMessage(string tag = "", UI_Window? window = null) : WindowMessage(tag, window)
{
    public static WindowCloseCompleteMessage Create(string tag, UI_Window? window) =>
        Fill(CoreMessageManager.MessagePool.RemoveMessageFromPool<WindowCloseCompleteMessage>(), tag, window, static (t, w) => new(t, w));

    public override void ReturnToPool() => Free(this);
}

/// <summary>An open window is seen again.</summary>
public class WindowShownMessage(string tag = "", UI_Window? window = null) : WindowMessage(tag, window)
{
    public static WindowShownMessage Create(string tag, UI_Window? window) =>
        Fill(CoreMessageManager.MessagePool.RemoveMessageFromPool<WindowShownMessage>(), tag, window, static (t, w) => new(t, w));

    public override void ReturnToPool() => Free(this);
}

/// <summary>An open window is made invisible.</summary>
public class WindowHiddenMessage(string tag = "", UI_Window? window = null) : WindowMessage(tag, window)
{
    public static WindowHiddenMessage Create(string tag, UI_Window? window) =>
        Fill(CoreMessageManager.MessagePool.RemoveMessageFromPool<WindowHiddenMessage>(), tag, window, static (t, w) => new(t, w));

    public override void ReturnToPool() => Free(this);
}
