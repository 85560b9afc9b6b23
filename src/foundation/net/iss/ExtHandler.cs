/*
 * Turns received game commands into OnExtensionResponse events for the client to dispatch.
 */
using System.Text.Json.Nodes;

namespace Iss.Handlers;

/// <summary>Receives the commands of the game.</summary>
public class ExtHandler(IssClient client) : IMessageHandler
{
    public void HandleMessage(object? message, IssClient.XtMsgType type)
    {
        if (type == IssClient.XtMsgType.Xml)
            return;
        // A JSON body {"o": 5} yields the node 5; without "o" the data is null.
        object? data = type == IssClient.XtMsgType.Json ? (message as JsonObject)?["o"] : message;
        client.Report(new IssEvent(IssEvent.OnExtensionResponse).With("dataObj", data).With("type", type));
    }
}
