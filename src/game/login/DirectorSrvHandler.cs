/// <summary>The web service that chooses a game server for a client.</summary>
public static class DirectorSrvHandler
{
    private static string? Host =>
        (GlobalSettingsManager.instance.OrNull()?.currentServerEnvironment as TamselServerEnvironment).OrNull()?.directorHost;

    public static Task<WWWResponse<GetBestGameServerResponse>> GetBestGameServer()
    {
        string version = Uri.EscapeDataString(GlobalSettingsManager.instance.OrNull()?.version ?? "");
        return WebUtils.GetAsync<GetBestGameServerResponse>(
            $"{Host}/v1/bestGameServer?deploy_state={NetworkManager.DeployState}&client_version={version}", true);
    }
}

public class GetBestGameServerResponse
{
    public string? issServer;
}

/// <summary>The game servers for developers. The answer is a JSON list, not an object.</summary>
[NotYetUsed("For a list of servers to choose from. The environment names the server so far.")]
public class GetAllDevGameServersResponse : IWWWCustomResponse<GetAllDevGameServersResponse>
{
    public List<string> devGameServers = [];

    public void Parse(WWWResponse<GetAllDevGameServersResponse> response) =>
        devGameServers = FieldJson.Read<GetAllDevGameServersResponse>($"{{\"devGameServers\":{response.body}}}").devGameServers;
}
