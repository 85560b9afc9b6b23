/// <summary>
/// Marks windows that show what their caller passes. Each opening gets a window of its own, even while another one of the class is open or
/// being loaded.
/// </summary>
public interface IMessageWindow;

/// <summary>
/// Base of messages and questions. Whoever waits for the answer gets exactly one, however the window closes: by a button, with Escape, or
/// together with all others.
/// </summary>
public abstract class UI_MessageWindow<T> : UI_Window, IMessageWindow
{
    /// <summary>Players who hurry through a talk press its key again and again. They need this long to read a message that follows.</summary>
    private const float SecondsToRead = 1.2f;

    private Action<T>? _callback;
    private T _answerIfClosed = default!;

    /// <summary>For how many seconds the player could have answered. Behind another message, they couldn't.</summary>
    private float _seenFor;

    /// <summary>
    /// The key that leads through talks also presses the selected button: messages come in the middle of talks, and after them. The results of a
    /// quest are no popup. Their button leads home, and players who still press the key would be there before they have read them.
    /// </summary>
    protected override void MUpdate()
    {
        base.MUpdate();
        if (!IsOpen || !IsFocused || KxButton.IgnoresPresses)
            return;
        _seenFor += Clock.UnscaledDeltaTime;
        if (UILayer == CoreWindowManager.UILayer.Popup && _seenFor > SecondsToRead && !Typing.IsOn
            && TamselInputManager.WasKeyPressed(InputMapConsts.Interact) && CanLeadOn)
            Focus.Submit();
    }

    /// <summary>Whether the key that leads through talks may press the selected button.</summary>
    protected virtual bool CanLeadOn => true;

    /// <summary>Sets who gets the answer.</summary>
    /// <param name="callback">The function that gets it.</param>
    /// <param name="ifClosed">The answer if the player presses no button, such as "no".</param>
    protected void Expect(Action<T>? callback, T ifClosed)
    {
        var (earlier, earlierAnswer) = (_callback, _answerIfClosed);
        (_callback, _answerIfClosed) = (callback, ifClosed);
        earlier?.Invoke(earlierAnswer);
    }

    /// <summary>Gives the answer and closes the window, even if the function that gets the answer fails.</summary>
    protected void Answer(T answer)
    {
        try
        {
            Take()?.Invoke(answer);
        }
        finally
        {
            Close(false);
        }
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        // If the game ends or starts over, so does whoever waits.
        if (Take() is not { } unanswered || UI_Reset.resetPopup || Core.IsResetting || !GameLoop.IsRunning || GameLoop.IsQuitting)
            return;
        try
        {
            unanswered(_answerIfClosed);
        }
        catch (Exception exception)
        {
            Dbg.LogException(exception, this);
        }
    }

    private Action<T>? Take()
    {
        var callback = _callback;
        _callback = null;
        return callback;
    }
}
