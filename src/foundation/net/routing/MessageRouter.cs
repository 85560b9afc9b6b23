using System.Text.Json.Nodes;

namespace Server;

/// <summary>
/// Turns everything that arrives into typed messages and delivers them. There are no request ids: whoever waits for an
/// answer waits for its class on the bus.
/// </summary>
public partial class MessageRouter
{
    private readonly Dictionary<string, MessageRouteInfo> _table = new(100);
    private Queue<NetworkMessage> _queuedMessages = new();

    public MessageRouter() => CreateRoutes(fake: false);

    // --- Arrival ------------------------------------------------------------------------------------------------

    /// <summary>A command of the game server. One that cannot be read or handled is told of and stops no other.</summary>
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

    /// <summary>A JSON message of a service link; one that nobody knows is dropped.</summary>
    public static void OnWebServiceMessage(string jsonData)
    {
        var json = (JsonObject)JsonNode.Parse(jsonData)!;
        if (NetworkManager.Router is { } router && (string?)json["eventId"] is { } key && router._table.TryGetValue(key, out var route))
            OnMessage(route.Construct(json), router._queuedMessages);
    }

    /// <summary>A command that the client itself has sent while it plays offline.</summary>
    public static void OnFakeServerMessage(INetMessageReader incoming)
    {
        if (NetworkManager.Router is { } router && router._table.TryGetValue(FakePrefix + incoming.Cmd, out var route))
            OnMessage(route.Construct(incoming), router._queuedMessages);
    }

    // --- Delivery -----------------------------------------------------------------------------------------------

    public static void OnMessage(NetworkMessage message, Queue<NetworkMessage> queue)
    {
        if (message.RouteInfo!.shouldQueue())
            queue.Enqueue(message);
        else
            message.RouteInfo.OnMessage(message);
    }

    /// <summary>Delivers what was held back and need not be any longer, in the order of arrival.</summary>
    public void DequeueMessages()
    {
        if (_queuedMessages.Count == 0)
            return;
        var still = new Queue<NetworkMessage>();
        while (_queuedMessages.TryDequeue(out var message))
        {
            try
            {
                OnMessage(message, still);
            }
            catch (Exception exception)
            {
                Dbg.LogError($"Exception handling server message: {(message as ServerMessage)?.Data?.ToString() ?? message.Cmd}\n{exception}");
            }
        }
        _queuedMessages = still;
    }

    public void SendServiceRequest(PersistentServiceConnection? connection, PersistentServiceRequest req) => connection?.Send(req);
}
