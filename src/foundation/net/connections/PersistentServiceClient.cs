/// <summary>Sends one text per line, and receives texts that end with a zero character.</summary>
public class PersistentServiceClient : KxTcpClient
{
    public PersistentServiceClient(bool debug, bool isSecured) : base(debug, isSecured) => runInQueueMode = true;

    protected override void WriteToSocket(string msg) => Write(msg, '\n');

    protected override void HandleMessage(string msg)
    {
        if (debugMode)
            DebugMessage($"[ RECEIVED ]: {msg}, (len: {msg.Length})");
        base.HandleMessage(msg);
    }

    /// <summary>Reports every end of the connection, because its owner only reconnects after such a report.</summary>
    protected override void HandleIOError(string error)
    {
        if (connected)
            Disconnect();
        else
            DispatchConnectionError(error);
    }
}
