/// <summary>What a player proves with who they are.</summary>
public enum LoginType { Password = 0, Token = 1 }

/// <summary>How a login has ended.</summary>
public class LoginMessage(LoginStatus status, LoginData? data = null) : Message
{
    public readonly LoginStatus Status = status;
    public readonly LoginData? Data = data;

    /// <summary>The account must choose another display name before it can play.</summary>
    public bool renameRequired;

    /// <summary>Lets it do so.</summary>
    public string renameRequiredKey = "";

    public LoginMessage(ServerLoginResponse response) : this(response.Status, response.Data) { }

    public bool Success => Status == LoginStatus.Success;
}

/// <summary>What the web services have said to a login.</summary>
public struct WebLoginResponse
{
    /// <summary>None set for a failure that the services did not name.</summary>
    public LoginStatus status;
    public string? uuid;
    public string? authToken;
    public string? refreshToken;
    public string? error;
    public bool renameRequired;
    public string? renameRequiredKey;

    public readonly bool IsSuccess => string.IsNullOrEmpty(error);

    /// <summary>An account that nobody has to know, for a server that the client pretends.</summary>
    public static WebLoginResponse Fake => new()
    {
        status = LoginStatus.Success,
        uuid = Guid.NewGuid().ToString(), authToken = Guid.NewGuid().ToString(), refreshToken = Guid.NewGuid().ToString(),
    };

    /// <summary>Takes the status that belongs to an error of the services. Any other error leaves it as it is.</summary>
    public void SetStatus(string? inError) => status = inError switch
    {
        "invalid_credential" => LoginStatus.Error_InvalidLogin,
        "credential_not_found" => LoginStatus.Error_BadUserData,
        "player_suspended" => LoginStatus.Error_Suspended,
        "rename_required" => LoginStatus.Rename_Required,
        _ => status,
    };
}
