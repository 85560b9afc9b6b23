// A connection can fall silent without an end, for example behind a router that has forgotten it. Then every wait for an answer would last
// for ever.
public partial class IssServerConnection
{
    /// <summary>After this silence, the client asks the server for its time. It has to answer that at once.</summary>
    private const float SecondsUntilQuestion = 10;
    private const float SecondsForAnswer = 15;

    private double _lastHeard;
    private double? _askedAt;

    public override double LastHeard => _lastHeard;

    private void NoteSignOfLife() => (_lastHeard, _askedAt) = (Clock.UnscaledTime, null);

    /// <summary>Ends the connection if the server doesn't answer any more. The game then handles the loss as any other.</summary>
    private void WatchSilence()
    {
        if (State != ConnectionState.LoggedIn)
        {
            NoteSignOfLife();
            return;
        }
        double now = Clock.UnscaledTime;
        if (_askedAt is not { } asked)
        {
            if (now - _lastHeard < SecondsUntilQuestion)
                return;
            _askedAt = now;
            // Players who are away still count as away.
            Send(new XtWriter(XtCmd.SyncClock) { NoReset = true });
        }
        else if (now - asked > SecondsForAnswer)
        {
            Dbg.Log("The game server doesn't answer: this connection counts as lost.");
            NoteSignOfLife();
            _iss.Disconnect();
            // The connections for chat and calls are probably dead, too, and wouldn't notice it by themselves.
            NetworkManager.ChatServiceConnection?.Renew();
            NetworkManager.VoiceChatServiceConnection?.Renew();
        }
    }
}
