/// <summary>
/// When a service refuses to begin a session, this gets a new token for the account and asks once more. Tokens last a day, but a game can stay
/// open for longer.
/// </summary>
/// <param name="request">Asks the service to begin a session.</param>
public sealed class SessionRetry(Action request)
{
    private bool _hasRetried;

    /// <summary>Must be called whenever the service has answered.</summary>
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
