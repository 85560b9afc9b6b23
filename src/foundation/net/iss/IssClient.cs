using Iss.Handlers;

namespace Iss;

/// <summary>
/// The protocol of the game server: XML for the handshake and the login, and texts with fields between percent signs for
/// all commands. What the commands mean is decided elsewhere.
/// </summary>
public partial class IssClient : KxTcpClient
{
    public const char EOM = '\0';
    public const char MSG_XML = '<';
    public const char MSG_JSON = '{';
    public const char MSG_STR = XtFrame.Separator;
    public const string MSG_TYPE_SYS = "sys";
    public const string MSG_TYPE_XT = "xt";

    public enum XtMsgType { Xml = 0, Csv = 1, Json = 2 }

    /// <summary>If true, asks the server whether it accepts this version. Not possible through an ingress.</summary>
    public bool checkVersion;

    /// <summary>The user's number and name on the server; -1 and empty before the login.</summary>
    public int myUserId = -1;
    public string myUsername = "";

    /// <summary>Sent with every command. Nothing ever sets it.</summary>
    public int activeRoomId = -1;

    public Action<object?, XtMsgType>? onExtensionResponse;
    public Action<bool, string, string>? onLogin;
    public Action? onLogout;
    public Action<string>? onRandomKey;

    private readonly Dictionary<string, IMessageHandler> _messageHandlers = [];
    private readonly StringBuilder _xtBuffer = new(1000);

    public IssClient() : this(false, false) { }

    public IssClient(bool debug, bool useSecure) : base(debug, useSecure)
    {
        AddMessageHandler(MSG_TYPE_SYS, new SysHandler(this));
        AddMessageHandler(MSG_TYPE_XT, new ExtHandler(this));
    }

    public bool IsConnected => connected;

    public void AddMessageHandler(string key, IMessageHandler handler)
    {
        if (!_messageHandlers.TryAdd(key, handler))
            DebugMessage($"Warning, message handler called: {key} already exist!");
    }

    public void GetRandomKey() => Send("rndK", -1, "");

    public void Login(string zone, string name, string pass)
    {
        string message = $"<login z='{zone}'><nick>{Cdata(name)}</nick><pword>";
        Send("login", 0, $"{message}{Cdata(pass)}</pword></login>", $"{message}…</pword></login>");
    }

    private void Send(string action, int fromRoom, string message, string? logged = null)
    {
        DebugMessage($"[Sending - XML]: {SystemMessage.Text(action, fromRoom, logged ?? message)}\n");
        WriteToSocket(SystemMessage.Text(action, fromRoom, message));
    }

    /// <summary>Marks a text as plain characters for XML. The one sequence that would end the mark is split in two.</summary>
    private static string Cdata(string text) => $"<![CDATA[{text.Replace("]]>", "]]]]><![CDATA[>").Replace("\0", "")}]]>";

    public void SendXtMessage(string xtName, string cmd, IReadOnlyList<string> fields, int roomId, bool compress, bool noReset)
    {
        _xtBuffer.Clear();
        XtFrame.AppendRequest(_xtBuffer, xtName, cmd, fields, roomId == -1 ? activeRoomId : roomId, noReset);
        string text = _xtBuffer.ToString();
        SendString(compress ? XtFrame.Compress(text) : text, !NetworkManager.ShouldIgnoreLogginForXtCommand(cmd));
    }

    protected override void Initialize(bool isLogOut)
    {
        base.Initialize(isLogOut);
        myUserId = activeRoomId = -1;
        myUsername = "";
    }

    protected override void HandleSocketConnection()
    {
        if (checkVersion)
            Send("verChk", 0, $"<ver v='{majVersion}{minVersion}{subVersion}' />");
        else
            HandleMessage(SystemMessage.Text("apiOK", 0, ""));
    }

    /// <summary>Closes a connection that can no longer send, even if the reading thread has not noticed anything yet.</summary>
    protected override void HandleIOError(string error)
    {
        if (!connected)
        {
            DispatchConnectionError(error);
            return;
        }
        DebugMessage($"[WARN] Connection error: {error}");
        Disconnect();
    }
}
