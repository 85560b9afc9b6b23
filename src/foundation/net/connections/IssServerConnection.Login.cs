/*
 * Sends the login to the game server and turns the outcome into a ServerLoginResponse. Login sends
 * the request and waits, while OnXtMessage passes the JSON answer to ProcessLoginData, which
 * publishes the response that ends the wait. A refusal reported to OnLogin only sets _refused,
 * which ends the wait without a response. Text messages go on to MessageRouter.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Iss;

// Logs in, and receives all commands after that.
public partial class IssServerConnection
{
    /// <summary>
    /// System.Text.Json skips public fields by default, so fields of LoginData would stay unset
    /// without this.
    /// </summary>
    private static readonly JsonSerializerOptions _withFields = new() { IncludeFields = true };

    /// <summary>True if the server refused the login at once, without asking the game.</summary>
    private bool _refused;

    /// <summary>Waits for the server's decision. Fails if the connection ends or ten seconds pass.</summary>
    public override async Task<ServerLoginResponse> Login(string? uuid, string? authToken, int sessionId)
    {
        if (!IsConnected)
            return new ServerLoginResponse(LoginStatus.Error_NotConnected);
        // A refusal left from an earlier attempt would end the wait below at once.
        _refused = false;
        ServerLoginResponse? response = null;
        var listener = CoreMessageManager.OnMessage<ServerLoginResponse>(message => response = message);
        _iss.Login(Zone, LoginName(uuid, sessionId), authToken ?? "");
        await AsyncUtils.WaitFor(() => response is not null || _refused || !IsConnected, LoginSeconds);
        if (response is null)
            CoreMessageManager.RemoveListener(listener);
        // A refusal, a lost connection and a timeout all end here with the same status. The
        // connection is then closed, so another login needs a new one first.
        response ??= new ServerLoginResponse(LoginStatus.Error_NotConnected);
        if (!response.Success)
            Disconnect();
        return response;
    }

    private static string LoginName(string? uuid, int sessionId)
    {
        var settings = CoreGlobalSettingsManager.coreInstance!;
        // The percent sign separates the fields, so one inside the device model is replaced: "A%B"
        // becomes "A_B". A null uuid leaves the first field empty.
        return string.Join('%', uuid, LanguageIDUtil.SystemLanguageToLanguageId(settings.language), settings.version,
            GlobalSettingsManager.GetPlatformString(), CoreSharedUtils.GetClientDeviceType(), Device.Model.Replace('%', '_'), sessionId);
    }

    private void OnLogin(bool success, string name, string error)
    {
        if (success)
            State = ConnectionState.LoggedIn;
        else
            _refused = true;
    }

    private void OnXtMessage(object? data, IssClient.XtMsgType type)
    {
        NoteSignOfLife();
        if (data is string text && type == IssClient.XtMsgType.Csv)
        {
            var reader = new XtReader(text.Split(XtFrame.Separator), XtReader.FirstField);
            if (_iss.debugMode && !NetworkManager.ShouldIgnoreLogginForXtCommand(reader.Cmd))
                OnDebugMessage($"[ RECEIVED ]: {text}, (len: {text.Length})");
            MessageRouter.OnServerMessage(reader);
        }
        else if (data is JsonObject json && json["_cmd"] is { } command)
        {
            if ((string?)command == "login")
                ProcessLoginData(json);
            else
                Dbg.LogError($"ERROR: Received invalid JSON message{json.ToJsonString()}");
        }
    }

    private void ProcessLoginData(JsonObject json)
    {
        // A missing status counts as failure, and a missing statusId becomes
        // Error_UnexpectedError.
        if ((int?)json["status"] != (int)LoginStatus.Success || json["params"] is not JsonObject parameters)
        {
            var status = (LoginStatus)((int?)json["statusId"] ?? (int)LoginStatus.Error_UnexpectedError);
            CoreMessageManager.SendMessage(new ServerLoginResponse(status));
            return;
        }
        var data = parameters.Deserialize<LoginData>(_withFields)!;
        _iss.myUserId = data.userId;
        // Player data and state are set before the message, so its listeners already find the
        // player logged in.
        LocalPlayer.Current.LoggedIn(data);
        State = ConnectionState.LoggedIn;
        CoreMessageManager.SendMessage(new ServerLoginResponse(LoginStatus.Success, data));
    }
}
