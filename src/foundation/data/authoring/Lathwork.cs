using System.Text.Json;
using System.Text.Json.Nodes;

/// <summary>
/// The login of the authoring service. Developers use the address and password of their account. Only the user who runs the program can read
/// the file with the token.
/// </summary>
public class Lathwork
{
    public delegate void delegateNetworkLathworkSuccess(bool success, string token);
    public delegate void delegateNetworkLathworkFail(string message);

    private const string UserIdKey = "lathwork_userId", UserNameKey = "lathwork_userName", Version = "1.4.0";

    private static string _authToken = "";
    private static string _userId = "";
    private static string _userName = "";
    private static string _toolId = "";
    private static delegateNetworkLathworkSuccess? _loginPromptCallback;

    /// <summary>True while the service checks a password.</summary>
    public static bool isLoading { get; private set; }

    public static string AuthToken => _authToken;
    public static string UserID => _userId;

    /// <summary>The developer's full address.</summary>
    public static string UserName => _userName;

    /// <summary>The last developer who was logged in on this machine.</summary>
    public static string LastUserName => CoreLocalSaveManager.instance.GetString(UserNameKey);

    /// <summary>Answers at once if a developer is logged in or was when the program ended, otherwise after the next <see cref="login"/>.</summary>
    public static void promptUserforAccess(string toolId, delegateNetworkLathworkSuccess callBack, delegateNetworkLathworkFail? failCallBack = null)
    {
        (_toolId, _loginPromptCallback) = (toolId, callBack);
        if (_authToken.Length == 0 && OpenTool.Login.Split('\n') is [var stored, var user, var name])
            (_authToken, _userId, _userName) = (stored, user, name);
        if (_authToken.Length > 0)
            callBack(true, _authToken);
    }

    public static void login(string email, string password) => sendData(email, password, _toolId);

    /// <summary>Ignored while another login is being checked.</summary>
    public static void sendData(string email, string password, string toolId)
    {
        if (isLoading)
            return;
        var settings = CoreGlobalSettingsManager.coreInstance;
        string address = (settings.OrNull()?.AuthoringBaseURL ?? "") + "gateway/Lathwork.getAuthToken";
        if (!settings.Exists() || !IsSafe(address))
        {
            Dbg.LogError("Failed to authenticate: passwords only go to this machine, or over HTTPS. Change the address in the settings.");
            Answer(false);
            return;
        }
        isLoading = true;
        _userName = email.Contains('@') ? email : $"{email}@{settings.AuthoringMailDomain}";
        string form = Uri.EscapeDataString(new JsonArray(_userName, password, toolId, Version).ToJsonString());
        var request = new HttpRequestMessage(HttpMethod.Post, address)
        {
            Content = new ByteArrayContent(Encoding.UTF8.GetBytes(form)) { Headers = { ContentType = new("application/x-www-form-urlencoded") } },
        };
        GCR.instance.OrNull()?.StartRoutine(WebUtils._Request(request, LoadCompleted));
    }

    /// <summary>Whether nobody on the way can read a request to this address.</summary>
    internal static bool IsSafe(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var found) && (found.IsLoopback || found.Scheme == Uri.UriSchemeHttps);

    private static void LoadCompleted(WWWResponse response)
    {
        isLoading = false;
        if (response.status != 200)
        {
            Dbg.LogError($"Failed to authenticate: the service answered with status {response.status}");
            Answer(false);
            return;
        }
        var (token, user) = Read(response.body ?? "");
        if (token.Length == 0)
        {
            clearCache();
            Answer(false);
            return;
        }
        (_authToken, _userId) = (token, user);
        OpenTool.Login = $"{_authToken}\n{_userId}\n{_userName}";
        CoreLocalSaveManager.instance.SetString(UserIdKey, _userId);
        CoreLocalSaveManager.instance.SetString(UserNameKey, _userName);
        Answer(true);
    }

    private static (string Token, string User) Read(string answer)
    {
        try
        {
            var login = JsonNode.Parse(answer);
            return ((string?)login?["token"] ?? "", (string?)login?["userId"] ?? "");
        }
        catch (Exception problem) when (problem is JsonException or InvalidOperationException)
        {
            return ("", "");
        }
    }

    private static void Answer(bool success) => _loginPromptCallback?.Invoke(success, _authToken);

    /// <summary>Logs the developer out.</summary>
    public static void clearCache()
    {
        (_authToken, _userId, _userName) = ("", "", "");
        OpenTool.Login = "";
        CoreLocalSaveManager.instance.DeleteKey(UserIdKey);
        CoreLocalSaveManager.instance.DeleteKey(UserNameKey);
    }
}
