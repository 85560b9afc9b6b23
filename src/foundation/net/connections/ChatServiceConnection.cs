/// <summary>The connection to the chat service.</summary>
public class ChatServiceConnection : PersistentServiceConnection
{
    public void Init(TamselServerEnvironment env) => Init("chat", env, () => (env.chatHost, env.chatPort));

    protected override void SendConnectMessage(bool success, string error)
    {
        // On success, chat starts before the message goes out, so its listeners run after
        // StartChat. On failure they still get the message, with success false and the error.
        if (success)
            LocalPlayer.Current.StartChat();
        CoreMessageManager.SendMessage(new ChatConnectMessage(success, error));
    }

    protected override void SendConnectionLostMessage() => CoreMessageManager.SendMessage(new ChatConnectionLostMessage());
}
