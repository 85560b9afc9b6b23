/*
 * Sorts each received message by its first character and gives its content to the handler
 * registered under the message's key. Handlers answer through Accept, Report and ReportUnknown,
 * which open the protected methods of the base class to them. _DispatchEvent later turns each
 * event back into a typed callback.
 */
using System.Text.Json.Nodes;
using Iss.Util;

namespace Iss;

// Runs on the thread that reads the connection, so it only parses data and queues events.
public partial class IssClient
{
    /// <summary>Ignores messages of an unknown kind. Damaged messages end the connection.</summary>
    protected override void HandleMessage(string msg)
    {
        // An empty message counts as EOM, which matches no case, so it is ignored.
        switch (msg.Length == 0 ? EOM : msg[0])
        {
            case MSG_XML:
                var document = XmlUtil.Parse(msg);
                _messageHandlers.GetValueOrDefault(XmlUtil.GetString(document, "/msg/@t"))?.HandleMessage(document, XtMsgType.Xml);
                break;
            // A lone separator is skipped, because cutting off both ends of a single character
            // would throw.
            case MSG_STR when msg.Length > 1:
                HandleText(msg[1..^1]);
                break;
            case MSG_JSON:
                var json = (JsonObject)JsonNode.Parse(msg)!;
                string type = json["t"]?.GetValue<string>() ?? throw new FormatException("A JSON message names no handler.");
                _messageHandlers.GetValueOrDefault(type)?.HandleMessage(json["b"], XtMsgType.Json);
                break;
        }
    }

    /// <summary>
    /// Splits off the handler's key: "%xt%a%1%" arrives here as "xt%a%1" and gives key "xt" with
    /// text "a%1". Without a separator the whole text is the key.
    /// </summary>
    private void HandleText(string text)
    {
        int end = text.IndexOf(MSG_STR);
        string key = end < 0 ? text : text[..end];
        _messageHandlers.GetValueOrDefault(key)?.HandleMessage(end < 0 ? "" : text[(end + 1)..], XtMsgType.Csv);
    }

    internal void Accept(bool accepted, string error) => DispatchConnection(accepted, error);

    internal void Report(KxTcpEvent evt) => DispatchEvent(evt);

    internal void ReportUnknown(string action) => DebugMessage($"Unknown sys command: {action}");

    /// <summary>
    /// Parameter names and types must match what the handlers put into the event, or the casts
    /// fail.
    /// </summary>
    protected override void _DispatchEvent(KxTcpEvent evt)
    {
        switch (evt.type)
        {
            case IssEvent.OnExtensionResponse:
                onExtensionResponse?.Invoke(evt.GetParameter("dataObj"), (XtMsgType)evt.GetParameter("type")!);
                break;
            case IssEvent.OnLogin:
                onLogin?.Invoke((bool)evt.GetParameter("success")!, (string)evt.GetParameter("name")!, (string)evt.GetParameter("error")!);
                break;
            case IssEvent.OnLogout:
                onLogout?.Invoke();
                break;
            case IssEvent.OnRandomKey:
                onRandomKey?.Invoke((string)evt.GetParameter("key")!);
                break;
            default:
                base._DispatchEvent(evt);
                break;
        }
    }
}
