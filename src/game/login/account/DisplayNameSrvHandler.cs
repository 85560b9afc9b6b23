/// <summary>Decides which names players may have for each other.</summary>
public static class DisplayNameSrvHandler
{
    private static string? Host => NetworkManager.Environment.OrNull()?.serviceApiHost;

    /// <summary>Whether a new player could have a name.</summary>
    /// <param name="clientAuth">The client's own token.</param>
    public static Task<WWWResponse<ValidateDisplayNameResponse>> Validate(string username, string? clientAuth) =>
        WebUtils.PostAsync<ValidateDisplayNameResponse>($"{Host}/dn/validate/{Uri.EscapeDataString(username)}", null, true, clientAuth);

    /// <param name="inRenameRequiredKey">From the login that asked for another name.</param>
    public static Task<WWWResponse<RenameDisplayNameResponse>> Rename(string inNewDisplayName, string inRenameRequiredKey) =>
        WebUtils.PostJsonAsync<RenameDisplayNameResponse>($"{Host}/dn/update_display_name",
            new RenameDisplayNameParams { new_display_name = Uri.EscapeDataString(inNewDisplayName), cached_action_key = inRenameRequiredKey });
}

public class ValidateDisplayNameResponse
{
    public string? error;
}

public class RenameDisplayNameParams
{
    public string new_display_name = "";
    public string cached_action_key = "";
}

public class RenameDisplayNameResponse
{
    public string? error;
}
