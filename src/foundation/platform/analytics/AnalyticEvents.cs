/// <summary>
/// Base of the events that are sent to the analytics service. The order of the fields is fixed: the service relies on it.
/// </summary>
public class AnalyticEvent
{
    public string category = "player_event";
    public string subcategory = "";
    public string label = "";

    /// <summary>The time in milliseconds since 1970.</summary>
    public string ts = "";

    /// <summary>Adds the data that all events of this run have in common.</summary>
    /// <returns>False if the service doesn't accept events of this class.</returns>
    internal virtual bool Complete(string platform, string installUUID) => false;
}

public class KxRegistrationAnalyticEvent : AnalyticEvent
{
    public RegistrationDataPayload data = new();

    internal override bool Complete(string platform, string installUUID)
    {
        data.platform = platform;
        data.install_uuid = installUUID;
        return true;
    }
}

public class KxVoiceAnalyticEventCallEnd : AnalyticEvent
{
    public VoiceDataPayloadCallEnd data = new();

    internal override bool Complete(string platform, string installUUID)
    {
        data.platform = platform;
        return true;
    }
}

public class KxVoiceAnalyticEventInviteResponse : AnalyticEvent
{
    public VoiceDataPayloadInviteResponse data = new();

    internal override bool Complete(string platform, string installUUID)
    {
        data.platform = platform;
        return true;
    }
}

[Authored]
public class RegistrationDataPayload
{
    public string platform = "";
    public string install_uuid = "";
    public string step = "";
    public bool isError;
    public int step_order;
}

[Authored]
public class VoiceDataPayloadCallEnd
{
    public string platform = "";
    public string duration = "";
    public string user_uuid = "";
    public string call_id = "";
}

[Authored]
public class VoiceDataPayloadInviteResponse
{
    public enum EAction { accept = 0, reject = 1, callFull = 2, privacySettings = 3, blocked = 4, manualRejection = 5, channelClosed = 6 }

    public string platform = "";
    public string call_id = "";
    public string from_user_uuid = "";
    public string to_user_uuid = "";
    public string action = "";
}
