// Brings the player back into a call whose connection was lost.
public partial class TamselVoiceManager
{
    /// <summary>How many seconds the player has to come back, and then the others, whose connections may be lost, too.</summary>
    private const float SecondsToReturn = 15;

    private const float SecondsBetweenAttempts = 1;

    private async Task Return(string channelName)
    {
        Notify(LocalizationDefDefines.VOICE_RETURNS);
        double end = Clock.UnscaledTime + SecondsToReturn;
        bool isBack = false;
        while (!isBack && Clock.UnscaledTime < end)
        {
            await Pause.Seconds(SecondsBetweenAttempts);
            // The player may have begun another call meanwhile.
            if (!this.Exists() || _channelIdName is not null || !_entry.IsCompleted)
                return;
            isBack = await (_entry = TryToReturn(channelName));
        }
        if (isBack)
        {
            double last = Clock.UnscaledTime + SecondsToReturn;
            await Pause.Until(() => _channelIdName != channelName || GetParticipants() is { Count: > 1 } || Clock.UnscaledTime >= last);
            if (_channelIdName != channelName || GetParticipants() is { Count: > 1 })
                return;
            LeaveChannel();
        }
        // A player who couldn't get back into the call doesn't know whether the others still talk.
        if (this.Exists())
            Notify(isBack ? LocalizationDefDefines.VOICE_NOTFOUNDMESSAGE : LocalizationDefDefines.VOICE_NOSERVICE);
    }

    private async Task<bool> TryToReturn(string channelName)
    {
        if (!await LoginUser() || _channelIdName is not null)
            return false;
        if (await JoinChannel(channelName))
            return true;
        if (_channelIdName == channelName)
            LeaveChannel();
        return false;
    }
}
