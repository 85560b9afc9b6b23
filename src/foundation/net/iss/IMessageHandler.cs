namespace Iss.Handlers;

/// <summary>Handles one kind of received message, on the thread that reads the connection.</summary>
public interface IMessageHandler
{
    void HandleMessage(object? message, IssClient.XtMsgType type);
}
