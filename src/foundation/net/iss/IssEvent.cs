/*
 * Names the event types that the handlers report and IssClient._DispatchEvent matches to pick a
 * callback.
 */
namespace Iss;

/// <summary>An event of <see cref="IssClient"/>.</summary>
public class IssEvent(string type) : KxTcpEvent(type)
{
    public const string OnExtensionResponse = "OnExtensionResponse";
    public const string OnLogin = "OnLogin";
    public const string OnLogout = "OnLogout";
    public const string OnRandomKey = "OnRandomKey";
}
