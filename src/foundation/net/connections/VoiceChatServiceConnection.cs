/// <summary>The connection to the service that sets up voice calls.</summary>
public class VoiceChatServiceConnection : PersistentServiceConnection
{
    /// <summary>
    /// Host and port are read from env at each attempt, so a changed port counts from the next one.
    /// </summary>
    public void Init(TamselServerEnvironment env) => Init("voicechat", env, () => (env.voiceChatHost, env.voiceChatPort));

    protected override void SendConnectMessage(bool success, string error)
    {
        // Also runs after a reconnection, so voice is started again each time.
        if (success)
            LocalPlayer.Current.StartVoice();
        CoreMessageManager.SendMessage(new VoiceChatConnectMessage(success, error));
    }

    protected override void SendConnectionLostMessage() => CoreMessageManager.SendMessage(new VoiceChatConnectionLostMessage());
}
