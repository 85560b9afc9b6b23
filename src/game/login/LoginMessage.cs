/// <summary>How the player identifies themselves.</summary>
public enum LoginType { Password = 0, Token = 1 }

/// <summary>The result of a login.</summary>
public class LoginMessage(LoginStatus status, LoginData? data = null) : Message
{
    public readonly LoginStatus Status = status;
    public readonly LoginData? Data = data;

    /// <summary>Set if the player must choose another display name before they can play.</summary>
    public bool renameRequired;

    /// <summary>Needed to change the display name.</summary>
    public string renameRequiredKey = "";

    public LoginMessage(ServerLoginResponse response) : this(response.Status, response.Data) { }

    public bool Success => Status == LoginStatus.Success;
}

/// <summary>The answer of the web services to a login.</summary>
public struct WebLoginResponse
{
    /// <summary>The default value if the services gave no reason for a failure.</summary>
    public LoginStatus status;
    public string? uuid;
    public string? authToken;
    public string? refreshToken;
    public string? error;
    public bool renameRequired;
    public string? renameRequiredKey;

    public readonly bool IsSuccess => string.IsNullOrEmpty(error);

    /// <summary>A new account for the offline server.</summary>
    public static WebLoginResponse Fake => new()
    {
        status = LoginStatus.Success,
        uuid = Guid.NewGuid().ToString(), authToken = Guid.NewGuid().ToString(), refreshToken = Guid.NewGuid().ToString(),
    };

    /// <summary>Sets the status for an error of the services. Unknown errors don't change it.</summary>
    public void SetStatus(string? inError) => status = inError switch
    {
        "invalid_credential" => LoginStatus.Error_InvalidLogin,
        "too_many_attempts" => LoginStatus.Error_TooManyAttempts,
        "credential_not_found" => LoginStatus.Error_BadUserData,
        "player_suspended" => LoginStatus.Error_Suspended,
        "rename_required" => LoginStatus.Rename_Required,
        _ => status,
    };
}
