/// <summary>Asks the server which definitions belong to a version of the client.</summary>
[NotYetUsed("For servers that choose the version of the definitions. The local server has only one.")]
public static class ClientConfigurationSrvHandler
{
    /// <summary>
    /// Escaped because it becomes a segment of the path: a slash in the version turns into %2F and
    /// can't split it.
    /// </summary>
    private static string Version => Uri.EscapeDataString(GlobalSettingsManager.instance.OrNull()?.version ?? "");
    /// <summary>
    /// Put together anew at each use, so a request follows the environment and version that are set
    /// at that moment.
    /// </summary>
    private static string Url => $"{NetworkManager.Environment.OrNull()?.webAPIHost}/cc/client-configuration/{Version}";

    public static Task<WWWResponse<ClientConfigurationRequestConfigurationResponse>> RequestClientConfigurationByVersionAsync() =>
        WebUtils.GetAsync<ClientConfigurationRequestConfigurationResponse>(Url, false);

    /// <summary>
    /// The same request as above for callers that work with routines. The answer goes to the
    /// callback instead of a task.
    /// </summary>
    public static Routine RequestClientConfigurationByVersion(
        Action<WWWResponse<ClientConfigurationRequestConfigurationResponse>> responseCallback) =>
        WebUtils.Get(Url, false, responseCallback);
}

[NotYetUsed("Belongs to ClientConfigurationSrvHandler.")]
public class ClientConfigurationRequestConfigurationResponse
{
    public string? chart_version;
    public string? chart_sha;
}
