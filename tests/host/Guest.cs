using System.Text.Json.Nodes;
using Iss;
using Tamsel.Protocol;

namespace Tamsel.Tests;

/// <summary>Another player in a test: a connection to the game server without a game. It uses the game's own protocol class.</summary>
public sealed class Guest : IDisposable
{
    private readonly IssClient _client = new() { runInQueueMode = true, checkVersion = true };

    public Guest(int port)
    {
        _client.onConnection += (success, _) => IsAccepted = success;
        _client.onConnectionLost += () => Losses++;
        _client.onExtensionResponse += (data, _) =>
        {
            if (data is JsonObject reply)
                Reply = reply;
            else
                Received.Add(new XtReader(((string)data!).Split('%'), XtReader.FirstField));
        };
        _client.Connect(ServerAddress.Host, port);
    }

    public List<XtReader> Received { get; } = [];
    public JsonObject? Reply { get; private set; }
    public bool IsAccepted { get; private set; }
    public int Losses { get; private set; }

    public Guest Pump()
    {
        _client.ProcessEventQueue();
        return this;
    }

    public void LogIn(string uuid, string token, int session = 0, string version = "1.0") =>
        _client.Login("kxLogin", $"{uuid}%0%{version}%9%0%Test%{session}", token);

    public void Send(XtCmd cmd, params string[] fields) => _client.SendXtMessage(XtFrame.Extension, XtCmdEx.Cmd(cmd), fields, -1, false, false);

    /// <summary>Sends a command that doesn't come from a person at the keyboard.</summary>
    public void SendByItself(XtCmd cmd) => _client.SendXtMessage(XtFrame.Extension, XtCmdEx.Cmd(cmd), [], -1, false, true);

    public void SendRaw(string frame) => _client.SendString(frame);

    /// <summary>Takes the first received message of this kind off the list. Null if there is none.</summary>
    public XtReader? Take(XtCmd cmd)
    {
        Pump();
        int at = Received.FindIndex(command => command.Cmd == XtCmdEx.Cmd(cmd));
        if (at < 0)
            return null;
        var found = Received[at];
        Received.RemoveAt(at);
        return found;
    }

    public void Dispose() => _client.Dispose();
}
