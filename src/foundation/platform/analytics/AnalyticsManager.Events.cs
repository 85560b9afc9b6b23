/*
 * Turns moments in the game into analytics events and hands them to SendEvent in the other part of
 * this class, which adds the time, the platform and the installation id. The steps of account
 * creation go through Registration, while the two voice events build their own payloads. Steps are
 * numbered 0 to 9 in the order a new player meets them. Outcomes of the same step share a number,
 * and isError marks a refusal or a failure.
 */
using System.Globalization;

// All events that the game reports. They are dropped if there is no manager.
public partial class AnalyticsManager
{
    /// <summary>
    /// Without a manager, the ?. also skips building the event. The initializer fills the payload
    /// that the event has already created, and Complete adds the platform and installation id to it
    /// later.
    /// </summary>
    private static void Registration(string step, int order, bool isError = false) =>
        instance.OrNull()?.SendEvent(new KxRegistrationAnalyticEvent
        {
            subcategory = "account_creation",
            data = { step = step, isError = isError, step_order = order },
        });

    /// <summary>Sent only once per installation.</summary>
    public void Event_OpenAppForFirstTime()
    {
        // MStart doesn't call this for players who have opted out, so their flag stays unset and
        // the event can still go out at a later start.
        if (CoreLocalSaveManager.instance.GetBool(_firstTimeSaveVar, inUseUserID: true))
            return;
        Registration("app first open", 0);
        CoreLocalSaveManager.instance.SetBool(_firstTimeSaveVar, true, inUseUserID: true);
    }

    public static void Event_LoginToExistingAccount() => Registration("login to existing account", 1);
    /// <summary>
    /// The step text "tap register" comes twice, here with order 1 and in Event_TapSecondRegister
    /// with order 8. The number tells them apart.
    /// </summary>
    public static void Event_TapFirstRegister() => Registration("tap register", 1);
    public static void Event_BirthdaySuccess() => Registration("birthday", 2);
    public static void Event_BirthdayError() => Registration("invalid birthday", 2, isError: true);
    public static void Event_EmailSuccess() => Registration("email", 3);
    public static void Event_EmailError() => Registration("invalid email", 3, isError: true);
    public static void Event_UsernameSuccess() => Registration("username", 4);

    [NotYetUsed("Use Event_UsernameError with the reason that the service gives.")]
    public static void Event_UsernameTakenError() => Event_UsernameError("taken");

    public static void Event_UsernameInappropriateError() => Event_UsernameError("inappropriate");
    public static void Event_UsernameError_TooShort() => Event_UsernameError("short");
    public static void Event_UsernameError_TooLong() => Event_UsernameError("long");

    [NotYetUsed("Use Event_UsernameError with the reason that the service gives.")]
    public static void Event_UsernameError_InvalidFormat() => Event_UsernameError("invalid format");

    public static void Event_UsernameError_Unknown() => Event_UsernameError("unknown");
    /// <summary>
    /// The reason becomes part of the step: "short" is sent as "username short". All username
    /// errors share order 4 with the success.
    /// </summary>
    public static void Event_UsernameError(string inError) => Registration($"username {inError}", 4, isError: true);
    public static void Event_PasswordSuccess() => Registration("password", 5);
    public static void Event_PasswordTooShortError() => Registration("password too short", 5, isError: true);
    /// <summary>
    /// Has the same step and order as Event_PasswordSuccess, so isError alone separates the two.
    /// The terms of service events work the same way.
    /// </summary>
    public static void Event_PasswordError() => Registration("password", 5, isError: true);
    public static void Event_TOSAgree() => Registration("tos", 6);
    public static void Event_TOSDisagree() => Registration("tos", 6, isError: true);
    public static void Event_CommunicationOptIn() => Registration("communication opt-in", 7);
    public static void Event_CommunicationOptOut() => Registration("communication opt-out", 7, isError: true);
    public static void Event_TapSecondRegister() => Registration("tap register", 8);

    [NotYetUsed("The game reports how players answer the code, not that it was sent.")]
    public static void Event_OTPSent() => Registration("otp sent", 8);

    public static void Event_OTPSuccess() => Registration("account created", 9);
    public static void Event_OTPError() => Registration("otp error", 9, isError: true);

    /// <summary>
    /// The duration is sent as text in seconds, with a point as the decimal sign in every language:
    /// a call of a minute and a half gives "90", half a second more "90.5".
    /// </summary>
    public static void Event_VoiceEndCall(DateTime inStartTS, DateTime inEndTS, string inUUID, string inCallId) =>
        instance.OrNull()?.SendEvent(new KxVoiceAnalyticEventCallEnd
        {
            subcategory = "voice_chat_call_end",
            data =
            {
                duration = (inEndTS - inStartTS).TotalSeconds.ToString(CultureInfo.InvariantCulture),
                user_uuid = inUUID,
                call_id = inCallId,
            },
        });

    /// <summary>
    /// The action is sent as the name of the enum member, such as "callFull". Renaming a member of
    /// EAction therefore changes what the service receives.
    /// </summary>
    public static void Event_VoiceInviteResponse(
        string inCallId, string inFromUserUUID, string inToUserUUID, VoiceDataPayloadInviteResponse.EAction inAction) =>
        instance.OrNull()?.SendEvent(new KxVoiceAnalyticEventInviteResponse
        {
            subcategory = "voice_chat_invite_response",
            data = { call_id = inCallId, from_user_uuid = inFromUserUUID, to_user_uuid = inToUserUUID, action = $"{inAction}" },
        });
}
