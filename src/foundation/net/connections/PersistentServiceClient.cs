/// <summary>Writes one text a line and reads texts that end with NUL.</summary>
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

    /// <summary>The link must learn of every end, or it would never try again.</summary>
    protected override void HandleIOError(string error)
    {
        if (connected)
            Disconnect();
        else
            DispatchConnectionError(error);
    }
}
