/// <summary>An event of a connection, with named values.</summary>
public class KxTcpEvent(string type)
{
    public const string OnConnection = "OnConnection";
    public const string OnConnectionLost = "OnConnectionLost";
    public const string OnMessage = "OnMessage";
    public const string OnDebugMessage = "OnDebugMessage";

    public readonly string type = type;
    public readonly Dictionary<string, object?> parameters = [];

    /// <summary>
    /// A missing name gives null, which _DispatchEvent cannot cast to bool for "success".
    /// </summary>
    public object? GetParameter(string key) => parameters.GetValueOrDefault(key);

    /// <summary>
    /// Changes this event and returns it, so calls can be chained; a repeated key keeps the last
    /// value.
    /// </summary>
    internal KxTcpEvent With(string key, object? value)
    {
        parameters[key] = value;
        return this;
    }
}
