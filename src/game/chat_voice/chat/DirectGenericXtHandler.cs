/// <summary>Sends texts from one client directly to another one. The feature that sends a text defines its meaning.</summary>
[MessageRouteHandler]
public static class DirectGenericXtHandler
{
    /// <summary>
    /// Goes through the sender below, so the limit on the length holds here too.
    /// </summary>
    public static void RequestDirectGenericMessage(string inUserUUIDToMessage, string message) =>
        SendRequestDirectGenericMessage(inUserUUIDToMessage, message);

    [MessageSender(XtCmd.DirectGenericMessage)]
    public static void SendRequestDirectGenericMessage(string inUserUUIDToMessage, string messageToSend)
    {
        // Length counts UTF-16 units, so many emojis count as two. A text of exactly the longest
        // length is still sent.
        if (messageToSend.Length > DirectGenericMessageRequest.LongestText)
        {
            // The text is dropped as a whole, not cut. The caller gets no result, so only the log
            // shows it.
            Dbg.LogError(
                $"A direct message of {messageToSend.Length} characters was not sent: {DirectGenericMessageRequest.LongestText} are allowed.");
            return;
        }
        NetworkManager.SendServerMessage(XtCmd.DirectGenericMessage, new DirectGenericMessageRequest(inUserUUIDToMessage, messageToSend));
    }

    /// <summary>
    /// Hands the message on unchanged, so a feature that listens for it has to recognize its own
    /// texts.
    /// </summary>
    [MessageRoute(XtCmd.DirectGenericMessage)]
    public static void HandleDirectGenericMessage(ReceivedDirectGenericMessageMessage message) => CoreMessageManager.SendMessage(message);
}
