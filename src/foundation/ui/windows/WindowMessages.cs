// The messages that windows send. The tag is the name of the window's class. Some screens that aren't windows also send
// WindowOpenedMessage and WindowClosedMessage, without a tag and a window.

/// <summary>
/// Base of the messages about windows. They are reused after sending: listeners may keep the window, but not the message.
/// </summary>
public abstract class WindowMessage() : TaggedMessage("")
{
    public UI_Window? Window { get; private set; }

    public void SetParams(string tag, UI_Window? window)
    {
        _tag = tag;
        Window = window;
    }

    public void ClearParams() => SetParams("", null);
}

/// <summary>Adds the creation and reuse of messages of one class.</summary>
public abstract class WindowMessage<T> : WindowMessage where T : WindowMessage<T>, new()
{
    public static T Create(string tag, UI_Window? window)
    {
        var message = CoreMessageManager.MessagePool.RemoveMessageFromPool<T>() ?? new T();
        message.SetParams(tag, window);
        return message;
    }

    public override void ReturnToPool()
    {
        ClearParams();
        CoreMessageManager.MessagePool.AddMessageToPool((T)this);
    }
}

/// <summary>Sent when a window starts to open.</summary>
public class WindowOpenedMessage : WindowMessage<WindowOpenedMessage>;

/// <summary>Sent when a window has finished its opening animation.</summary>
public class WindowOpenCompleteMessage : WindowMessage<WindowOpenCompleteMessage>;

/// <summary>Sent when a window starts to close.</summary>
public class WindowClosedMessage : WindowMessage<WindowClosedMessage>;

/// <summary>Sent when a window has finished its closing animation.</summary>
public class WindowCloseCompleteMessage : WindowMessage<WindowCloseCompleteMessage>;

/// <summary>Sent when a hidden window is visible again.</summary>
public class WindowShownMessage : WindowMessage<WindowShownMessage>;

/// <summary>Sent when an open window becomes invisible.</summary>
public class WindowHiddenMessage : WindowMessage<WindowHiddenMessage>;
