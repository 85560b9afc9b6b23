/// <summary>The web service that checks and changes display names.</summary>
public static class DisplayNameSrvHandler
{
    private static string? Host => NetworkManager.Environment.OrNull()?.serviceApiHost;

    /// <summary>Asks whether a new player can have a name.</summary>
    /// <param name="clientAuth">The client token.</param>
    public static Task<WWWResponse<ValidateDisplayNameResponse>> Validate(string username, string? clientAuth) =>
        WebUtils.PostAsync<ValidateDisplayNameResponse>($"{Host}/dn/validate/{Uri.EscapeDataString(username)}", null, true, clientAuth);

    /// <param name="inRenameRequiredKey">The key from the refused login.</param>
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
