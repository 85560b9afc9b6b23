/*
 * Reads the action of a system message and turns it into a connection result, a login result or
 * another queued event. It runs while a message is being handled, so the client's owner hears of
 * the outcome only when the queue is processed. Without a version check, IssClient feeds in an
 * apiOK of its own, so both ways pass through here.
 */
using System.Xml;
using Iss.Util;

namespace Iss.Handlers;

/// <summary>Handles the answers to the handshake and the login.</summary>
public class SysHandler(IssClient client) : IMessageHandler
{
    public void HandleMessage(object? message, IssClient.XtMsgType type)
    {
        if (message is not XmlDocument document)
            throw new FormatException("A system message is no XML.");
        if (XmlUtil.GetSingleNode(document, "/msg/body") is not { } body)
        {
            client.ReportUnknown(document.OuterXml);
            return;
        }
        string action = XmlUtil.GetString(body, "@action");
        switch (action)
        {
            case "apiOK":
                client.Accept(true, "");
                break;
            case "apiKO":
                client.Accept(false, "API are obsolete, please upgrade");
                break;
            case "logOK":
                // Number and name are stored before the event is queued, so they are ready when
                // onLogin runs. A missing number gives -1.
                client.myUserId = XmlUtil.GetInt(body, "login/@id");
                client.myUsername = XmlUtil.GetString(body, "login/@n");
                Login(true, client.myUsername, "");
                break;
            case "logKO":
                Login(false, "", XmlUtil.GetString(body, "login/@e"));
                break;
            case "logout":
                client.__Logout();
                client.Report(new IssEvent(IssEvent.OnLogout));
                break;
            case "rndK":
                client.Report(new IssEvent(IssEvent.OnRandomKey).With("key", XmlUtil.GetString(body, "k")));
                break;
            // Known but unused; without this case it would be reported as unknown.
            case "pubMsg":
                break;
            default:
                client.ReportUnknown(action);
                break;
        }
    }

    private void Login(bool success, string name, string error) =>
        client.Report(new IssEvent(IssEvent.OnLogin).With("success", success).With("name", name).With("error", error));
}
