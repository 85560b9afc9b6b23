/// <summary>The settings of the service for the sound of calls.</summary>
[Authored]
public class VoiceInfo
{
    /// <summary>The service's address. Empty for the one on the game's own web server.</summary>
    public string server = "";

    /// <summary>The domain in the addresses of accounts and calls.</summary>
    public string domain = "";

    /// <summary>Names the environment of the servers. It is a part of the addresses of accounts and calls.</summary>
    public string tokenIssuer = "";

    /// <summary>Signs the player's tokens. The server gives each player a new key at the login.</summary>
    [Runtime] public string tokenKey = "";
}

/// <param name="Issuer">See <see cref="VoiceInfo.tokenIssuer"/>.</param>
/// <param name="Name">The player's id.</param>
/// <param name="Domain">See <see cref="VoiceInfo.domain"/>.</param>
/// <param name="DisplayName">The player's name.</param>
public sealed record VoiceAccountId(string Issuer, string Name, string Domain, string DisplayName);

/// <summary>Names a call.</summary>
public sealed record VoiceChannelId(string Issuer, string Name, string Domain);

public enum VoiceLoginState { LoggedOut = 0, LoggedIn = 1, LoggingIn = 2, LoggingOut = 3 }

public enum VoiceAudioState { Disconnected = 0, Connecting = 1, Connected = 2, Disconnecting = 3 }
