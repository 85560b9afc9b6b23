// Brings the player back into a call whose connection was lost.
public partial class TamselVoiceManager
{
    /// <summary>How many seconds the player has to come back, and then the others, whose connections may be lost, too.</summary>
    private const float SecondsToReturn = 15;

    private const float SecondsBetweenAttempts = 1;

    /// <param name="channelName">The call.</param>
    /// <param name="others">Who else took part in it.</param>
    private async Task Return(string channelName, string[] others)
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
            await WaitForOthers(channelName, others);
            if (_channelIdName != channelName || GetParticipants() is { Count: > 1 })
                return;
            LeaveChannel();
        }
        if (this.Exists())
            Notify(LocalizationDefDefines.VOICE_NOTFOUNDMESSAGE);
    }

    private async Task WaitForOthers(string channelName, string[] others)
    {
        // A new server has forgotten who was invited. Whoever began the call lets the others in again.
        if (channelName.StartsWith(GetClientID(false), StringComparison.Ordinal))
        {
            foreach (string other in others)
                await SrvRequestAddPlayer(other);
        }
        double end = Clock.UnscaledTime + SecondsToReturn;
        await Pause.Until(() => _channelIdName != channelName || GetParticipants() is { Count: > 1 } || Clock.UnscaledTime >= end);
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
