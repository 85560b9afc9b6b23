/// <summary>Shows the loading blocker while a task runs.</summary>
public static class UI_LoadingBlockerExtensions
{
    /// <summary>Covers the screen while a task runs, and uncovers it even if the task fails.</summary>
    public static async Task BlockInputFor(this UI_LoadingBlocker loadingBlocker, Func<Task> action)
    {
        loadingBlocker.Show();
        try
        {
            await action();
        }
        finally
        {
            loadingBlocker.OrNull()?.Hide();
        }
    }

    /// <inheritdoc cref="BlockInputFor(UI_LoadingBlocker, Func{Task})"/>
    public static async Task<T> BlockInputFor<T>(this UI_LoadingBlocker loadingBlocker, Func<Task<T>> action)
    {
        loadingBlocker.Show();
        try
        {
            return await action();
        }
        finally
        {
            loadingBlocker.OrNull()?.Hide();
        }
    }
}
