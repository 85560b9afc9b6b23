// The form of requests and answers of an older account service. The game logs in by AuthenticatorSrvHandler, which has records of its own.

/// <summary>The part of a request that says which player sends it.</summary>
[NotYetUsed("For a service that the game doesn't ask yet.")]
public class KxNetRequestData
{
    /// <summary>
    /// Field initializers run whenever an object is created, so the id and the token are those of
    /// that moment. An object made before the login and kept doesn't pick up later values, so
    /// create a new one for each request. The id is null while there is no current user.
    /// </summary>
    public string? userId = UserManager.Me?.UUID;
    public string? token = NetworkManager.autoLoginAuthToken;
}

[NotYetUsed("For a service that the game doesn't ask yet.")]
public class KxNetLoginWithPasswordParams
{
    public string email = "";
    public string password = "";
}

[NotYetUsed("For a service that the game doesn't ask yet.")]
public class KxNetLoginWithTokenParams
{
    public string token = "";
}

[NotYetUsed("For a service that the game doesn't ask yet.")]
public class KxNetLoginResponse
{
    public string? uuid;
    public string? token;
}

public static class WebResponses
{
    /// <summary>
    /// Fields that nobody sets keep their defaults: null for texts and nested records, 0 for
    /// numbers, false for switches. A missing number therefore can't be told from a real 0, while a
    /// missing text or record can be told by null.
    /// </summary>
    public class Login
    {
        public class GameServerData
        {
            public string? tunnelServer;
            public string? issServer;
        }

        public class UserData
        {
            public int id;
            public string? email;
        }

        public int id;
        public string? screen_name;
        public string? language;
        public int game_account_type;
        public string? web_auth_token;
        public string? game_auth_token;
        /// <summary>
        /// Test this for null before reading the server names, which may be null themselves.
        /// </summary>
        public GameServerData? game_server;
        public int expiry_in_days;
        public bool immortal;
        public UserData? user;
        public string? uuid;
        public bool rename_required;
        public string? token;
    }

    public class AvailableGameServers
    {
        public string? tunnelServer;
        public string? issServer;
        public LoginStatus status;
    }
}

[NotYetUsed("For services that keep a connection open. Those so far answer single requests.")]
public abstract class WebServerConnection;

[NotYetUsed("For services that keep a connection open. Those so far answer single requests.")]
public class HttpWebServerConnection : WebServerConnection;
