namespace Tamsel.Engine;

/// <summary>Whether the window has the keyboard focus, and whether the system has suspended the program.</summary>
public static class Attention
{
    /// <summary>The window receives keyboard input.</summary>
    public static bool IsFocused { get; private set; }

    /// <summary>The system has suspended the program. Switching to another window doesn't suspend it.</summary>
    public static bool IsPaused { get; private set; }

    internal static void Start()
    {
        IsFocused = true;
        IsPaused = false;
    }

    internal static void SetFocused(bool focused)
    {
        if (IsFocused == focused)
            return;
        IsFocused = focused;
        NotifyAll(static behaviour => behaviour.OnFocusChanged(IsFocused));
    }

    internal static void SetPaused(bool paused)
    {
        if (IsPaused == paused)
            return;
        IsPaused = paused;
        NotifyAll(static behaviour => behaviour.OnPauseChanged(IsPaused));
    }

    private static void NotifyAll(Action<Behaviour> call)
    {
        foreach (var behaviour in Objects.All<Behaviour>())
        {
            try
            {
                call(behaviour);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, behaviour);
            }
        }
    }
}
