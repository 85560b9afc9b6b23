namespace Iss.Handlers;

/// <summary>Reads one kind of message, on the reader's thread.</summary>
public interface IMessageHandler
{
    void HandleMessage(object? message, IssClient.XtMsgType type);
}
