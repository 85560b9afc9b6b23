/// <summary>Shows the loading blocker while a task runs.</summary>
public static class UI_LoadingBlockerExtensions
{
    /// <summary>A little longer than requests need to fail. In seconds.</summary>
    private const float LongestCover = ServerAnswers.Patience + 2;

    /// <summary>Covers the screen while a task runs, and uncovers it even if the task fails.</summary>
    /// <param name="spinnerPlace">As for <see cref="UI_LoadingBlocker.Show"/>.</param>
    public static async Task BlockInputFor(this UI_LoadingBlocker loadingBlocker, Func<Task> action, Vector2 spinnerPlace = default)
    {
        loadingBlocker.Show(spinnerPlace);
        try
        {
            await action();
        }
        finally
        {
            loadingBlocker.OrNull()?.Hide();
        }
    }

    /// <summary>
    /// Covers the screen until the server has answered, but not for ever: when the line stands still, the player can go on, while the caller
    /// still waits.
    /// </summary>
    /// <param name="onLate">Called when the player is told that the answer is late. If none comes then, there is nothing more to say.</param>
    public static async Task<T> BlockInputFor<T>(this UI_LoadingBlocker loadingBlocker, Func<Task<T>> action, Action? onLate = null)
    {
        loadingBlocker.Show();
        Task<T> answer;
        try
        {
            answer = action();
            await AsyncUtils.WaitFor(() => answer.IsCompleted, LongestCover);
        }
        finally
        {
            loadingBlocker.OrNull()?.Hide();
        }
        if (!answer.IsCompleted)
        {
            UI_Window_OkPopup.QueueWindow("", LocalizationChartData.GetString(LocalizationDefDefines.UI_LATEANSWER));
            onLate?.Invoke();
        }
        return await answer;
    }
}
