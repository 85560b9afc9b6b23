// The form of requests and answers of an older account service. The game logs in by AuthenticatorSrvHandler, which has records of its own.

/// <summary>The part of a request that says which player sends it.</summary>
public class KxNetRequestData
{
    public string? userId = UserManager.Me?.UUID;
    public string? token = NetworkManager.autoLoginAuthToken;
}

public class KxNetLoginWithPasswordParams
{
    public string email = "";
    public string password = "";
}

public class KxNetLoginWithTokenParams
{
    public string token = "";
}

public class KxNetLoginResponse
{
    public string? uuid;
    public string? token;
}

public static class WebResponses
{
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

public abstract class WebServerConnection;

public class HttpWebServerConnection : WebServerConnection;
