/// <summary>
/// Asks a service once more for a session that it has refused. It may have refused the account's token, which lasts a day, while the game may
/// run for longer.
/// </summary>
/// <param name="request">Asks for the session.</param>
public sealed class SessionRetry(Action request)
{
    private bool _hasRetried;

    /// <summary>Call this with each answer of the service.</summary>
    public void OnAnswer(bool success)
    {
        if (!success && !_hasRetried)
            Retry().FireAndForget();
        _hasRetried = !success;
    }

    private async Task Retry()
    {
        if (await SecurityController.RenewAccountToken())
            request();
    }
}
