/// <summary>A text from one client to another. What it means is up to the feature that sends it.</summary>
[MessageRouteHandler]
public static class DirectGenericXtHandler
{
    public static void RequestDirectGenericMessage(string inUserUUIDToMessage, string message) => SendRequestDirectGenericMessage(inUserUUIDToMessage, message);

    /// <summary>Text that is JSON arrives as it was sent, percent signs too.</summary>
    [MessageSender(XtCmd.DirectGenericMessage)]
    public static void SendRequestDirectGenericMessage(string inUserUUIDToMessage, string messageToSend) => NetworkManager.SendServerMessage(
        NetworkManager.CreateOutgoingMessage(XtCmd.DirectGenericMessage).WriteString(inUserUUIDToMessage)
            .WriteString(messageToSend.StartsWith('{') ? XtText.JsonToField(messageToSend) : messageToSend));

    [MessageRoute(XtCmd.DirectGenericMessage)]
    public static void HandleDirectGenericMessage(ReceivedDirectGenericMessageMessage message) => CoreMessageManager.SendMessage(message);
}

public class ReceivedDirectGenericMessageMessage(INetMessageReader data) : ServerMessage(data)
{
    public readonly string fromUUID = data.ReadString();
    public readonly string message = data.ReadString();
}
