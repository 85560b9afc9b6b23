/// <summary>The web service that knows the names of all players.</summary>
public static class IdentityService
{
    /// <summary>
    /// The wait of the pretended service in milliseconds.
    /// </summary>
    private const int PretendedMs = 1;

    public static async Task<WWWResponse<IdentityDisplayNamesResponse>> GetDisplayNames(List<string> uuids, string? clientAuth)
    {
        // With a fake server no request is sent. Each id gets the same name, that of the device's
        // user, so two ids give two entries with equal names, and not_found stays null.
        if (NetworkManager.IsFakeServer)
        {
            await Pause.Milliseconds(PretendedMs);
            var pretended = uuids.Select(static uuid => new IdentityDisplayNames { uuid = uuid, display_name = Device.UserName });
            return new(200, new IdentityDisplayNamesResponse { found = [.. pretended] });
        }
        string url = $"{NetworkManager.Environment.OrNull()?.serviceApiHost}/i/display_names";
        var request = new IdentityDisplayNamesRequest { uuids = uuids };
        var answer = await WebUtils.PostJsonAsync<IdentityDisplayNamesResponse>(url, request, true, clientAuth);
        // Names arrive percent-encoded, so "a%20b" becomes "a b" here, in the records of the
        // answer themselves. Callers must not decode again, or a name with a real percent sign
        // could change. A missing list is passed over, and a missing name becomes empty.
        foreach (var identity in answer.value.found ?? [])
            identity.display_name = Uri.UnescapeDataString(identity.display_name ?? "");
        return answer;
    }
}

[Authored]
public class IdentityDisplayNamesRequest
{
    public List<string> uuids = [];
}

/// <summary>The id and the name of a player.</summary>
[Authored]
public class IdentityDisplayNames
{
    public string? uuid;
    public string? display_name;
}

[Authored]
public class IdentityDisplayNamesResponse
{
    public IdentityDisplayNames[]? found;
    public string[]? not_found;
}
