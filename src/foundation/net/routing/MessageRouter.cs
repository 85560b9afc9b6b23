using System.Text.Json.Nodes;

namespace Server;

/// <summary>
/// Turns received data into typed messages and delivers them. Requests have no ids: code that waits for an answer listens
/// on the message bus for the answer's class.
/// </summary>
public partial class MessageRouter
{
    private readonly Dictionary<string, MessageRouteInfo> _table = new(100);
    private Queue<NetworkMessage> _queuedMessages = new();

    public MessageRouter() => CreateRoutes(fake: false);

    /// <summary>Handles a command of the game server. An error is logged and does not stop later commands.</summary>
    public static void OnServerMessage(INetMessageReader data)
    {
        if (NetworkManager.Router is not { } router)
            return;
        if (!router._table.TryGetValue(data.Cmd, out var route))
        {
            Dbg.LogError($"Router table missing command {data.Cmd}, not routing message {data}");
            return;
        }
        try
        {
            OnMessage(route.Construct(new XtReader(data.Data, XtReader.FirstField)), router._queuedMessages);
        }
        catch (Exception exception)
        {
            Dbg.LogError($"Exception handling server message: {data}\n{exception}");
        }
    }

    /// <summary>Handles a JSON message of a service. A message without a route is dropped.</summary>
    public static void OnWebServiceMessage(string jsonData)
    {
        var json = (JsonObject)JsonNode.Parse(jsonData)!;
        if (NetworkManager.Router is { } router && (string?)json["eventId"] is { } key && router._table.TryGetValue(key, out var route))
            OnMessage(route.Construct(json), router._queuedMessages);
    }

    /// <summary>Handles a command that the client has sent while it plays without a server. Most commands get no answer.</summary>
    public static void OnFakeServerMessage(INetMessageReader incoming)
    {
        if (NetworkManager.Router is { } router && router._table.TryGetValue(FakePrefix + incoming.Cmd, out var route))
            OnMessage(route.Construct(incoming), router._queuedMessages);
    }

    public static void OnMessage(NetworkMessage message, Queue<NetworkMessage> queue)
    {
        if (message.RouteInfo!.shouldQueue())
            queue.Enqueue(message);
        else
            message.RouteInfo.OnMessage(message);
    }

    /// <summary>Delivers the messages that need not wait any longer, in the order of their arrival.</summary>
    public void DequeueMessages()
    {
        if (_queuedMessages.Count == 0)
            return;
        var stillWaiting = new Queue<NetworkMessage>();
        while (_queuedMessages.TryDequeue(out var message))
        {
            try
            {
                OnMessage(message, stillWaiting);
            }
            catch (Exception exception)
            {
                Dbg.LogError($"Exception handling server message: {(message as ServerMessage)?.Data?.ToString() ?? message.Cmd}\n{exception}");
            }
        }
        _queuedMessages = stillWaiting;
    }

    public void SendServiceRequest(PersistentServiceConnection? connection, PersistentServiceRequest req) => connection?.Send(req);
}
