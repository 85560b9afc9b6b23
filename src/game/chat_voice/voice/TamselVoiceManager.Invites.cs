using Services.VoiceChat;
using static VoiceDataPayloadInviteResponse;

// Invitations. Two clients agree by a few messages before the invited player joins the call.
public partial class TamselVoiceManager
{
    private const string GenericError = "no_answer";

    /// <summary>How many seconds pass before the player can invite the same person again.</summary>
    [Authored] private int _groupInviteTimer = 12;

    private readonly HashSet<string> _groupInviteList = [];

    /// <summary>Everybody whom the player has invited into the current call. Nobody else gets in.</summary>
    private readonly HashSet<string> _invited = [];

    /// <summary>How many seconds the player waits for an answer to an invitation.</summary>
    private const float RingSeconds = 30;

    /// <summary>
    /// Everybody whom the player is calling now, from the click until they come, refuse or don't answer. Each call has a number.
    /// </summary>
    private readonly Dictionary<string, int> _ringing = [];

    private int _calls;

    /// <summary>A call that rings here. If the same player calls anew meanwhile, it becomes the new call.</summary>
    private sealed class IncomingCall(string channel)
    {
        public string Channel { get; set; } = channel;
        public double End { get; set; } = Clock.UnscaledTime + RingSeconds;
    }

    /// <summary>Everybody who is calling the player now.</summary>
    private readonly Dictionary<string, IncomingCall> _callers = [];

    /// <summary>The call began with an invitation, and nobody has come yet. It ends if nobody does.</summary>
    private bool _endsUnanswered;

    /// <summary>The invitation to which the player has said yes: who sent it, and the call. Null for none.</summary>
    private (string From, string Channel)? _accepted;

    /// <summary>The last invitation with which the player has joined a call.</summary>
    private (string From, string Channel)? _joined;

    /// <summary>Whether the player is calling somebody who hasn't answered yet.</summary>
    public bool isRinging => _ringing.Count > 0;

    /// <summary>Opens the window in which the player finds somebody to invite.</summary>
    public void AddPlayerToGroupChat()
    {
        if (!CheckVoiceChatDisabled())
            UI_Window_FindPlayer.OpenWindow();
    }

    /// <summary>Invites a player into the current call, or into a new one. If that player is calling now, this picks up.</summary>
    public void SendInviteToChannel(string userUUID, string displayName)
    {
        if (CheckVoiceChatDisabled())
            return;
        if (_callers.Remove(userUUID, out var call))
            AnswerInvite(userUUID, call.Channel, true);
        else
            Invite(userUUID, displayName).FireAndForget();
    }

    private async Task Invite(string userUUID, string displayName)
    {
        int number = ++_calls;
        bool isFirst = _ringing.TryAdd(userUUID, number);
        string? channel = null;
        try
        {
            if (_channelIdName is null)
                _endsUnanswered = await EnterCall(null);
            else if (!_entry.IsCompleted)
                await EnterCall(null);
            // The other player may have called at the same moment. Then the player is on the way to them.
            if (_ringing.ContainsKey(userUUID) && _accepted?.From != userUUID && _channelIdName is { } own
                && await SendInvite(userUUID, displayName, own))
                channel = own;
        }
        finally
        {
            if (channel is null && isFirst)
                StopRinging(userUUID);
        }
        if (channel is null)
            return;
        await Pause.Seconds(RingSeconds);
        // Whoever has refused meanwhile may be called again already.
        if (!this.Exists() || _channelIdName != channel || _ringing.GetValueOrDefault(userUUID) != number)
            return;
        Notify(LocalizationDefDefines.VOICE_NOANSWER, displayName);
        StopRinging(userUUID);
    }

    /// <summary>Ends the call if it was made for this player, so that nobody stays alone with an open microphone.</summary>
    private void StopRinging(string userUUID)
    {
        _ringing.Remove(userUUID);
        if (_endsUnanswered && _ringing.Count == 0)
            LeaveChannel();
    }

    /// <returns>True if it rings now, or seems to.</returns>
    private async Task<bool> SendInvite(string userUUID, string displayName, string channel)
    {
        if (GetParticipants()!.ContainsKey(userUUID))
        {
            ShowPopup(LocalizationDefDefines.VOICE_INGROUP, LocalizationDefDefines.VOICE_INYOURGROUP, displayName);
            return false;
        }
        if (await RelationshipManager.UserIsBlocked(userUUID))
            ShowPopup(LocalizationDefDefines.VOICE_BLOCKED, LocalizationDefDefines.VOICE_BLOCKEDMESSAGE);
        if (!UnderMaxLimit())
        {
            ShowPopup(LocalizationDefDefines.VOICE_FULL, LocalizationDefDefines.VOICE_FULLFORINVITE);
            return false;
        }
        if (!_groupInviteList.Add(userUUID))
        {
            ShowPopup(LocalizationDefDefines.VOICE_WAIT, LocalizationDefDefines.VOICE_WAITMESSAGE);
            return false;
        }
        RemoveFromGroupInviteList(userUUID).FireAndForget();
        string? error = await SrvRequestAddPlayer(userUUID);
        if (_channelIdName != channel)
            return false;
        switch (error)
        {
            case null:
                _invited.Add(userUUID);
                Notify(LocalizationDefDefines.VOICE_INVITESENT);
                SendRequestDirectGenericMessage_NotSecure(userUUID, channel, EChatMessage.INVITE);
                return true;
            case "blocked":
                // The player must not learn of it.
                AnalyticsManager.Event_VoiceInviteResponse(channel, GetClientID(false), userUUID, EAction.blocked);
                Notify(LocalizationDefDefines.VOICE_INVITESENT);
                return true;
            case "not_allowed":
                ShowPopup(LocalizationDefDefines.VOICE_FOLLOWERSONLY, LocalizationDefDefines.VOICE_FOLLOWERSONLYMESSAGE, displayName);
                AnalyticsManager.Event_VoiceInviteResponse(channel, GetClientID(false), userUUID, EAction.privacySettings);
                return false;
            default:
                Dbg.LogWarning($"The invitation into the call was not sent: {error}");
                ShowPopup(LocalizationDefDefines.VOICE_NOTFOUND, LocalizationDefDefines.VOICE_NOSERVICE);
                return false;
        }
    }

    private async Task RemoveFromGroupInviteList(string userUUID)
    {
        await Pause.Seconds(_groupInviteTimer);
        _groupInviteList.Remove(userUUID);
    }

    /// <summary>Asks the service to let a player into the call.</summary>
    /// <returns>The reason why not; null if the player may come.</returns>
    private static async Task<string?> SrvRequestAddPlayer(string userUUID) => await VoiceChatSrvHandler.RequestAddPlayer(userUUID) switch
    {
        { Success: true } => null,
        { Error.Length: > 0 } answer => answer.Error,
        _ => GenericError,
    };

    private static void SendRequestDirectGenericMessage_NotSecure(string toUUID, string channel, EChatMessage message) =>
        DirectGenericXtHandler.RequestDirectGenericMessage(toUUID, new TempChatMessage(toUUID, GetClientID(true), channel, message).Write());

    public void OnReceivedDirectGenericMessage(ReceivedDirectGenericMessageMessage message)
    {
        if (TempChatMessage.Read(message.message) is { } step)
            Handle(message.fromUUID, step).FireAndForget();
    }

    private async Task Handle(string from, TempChatMessage step)
    {
        string channel = step.Channel;
        // Anybody can write any name into a message.
        string name = await UserManager.GetUserInfoAsync(from) is { } user ? user.Name : step.DisplayName;
        if (!this.Exists() || !_invited.Contains(from) && await RelationshipManager.UserIsBlocked(from))
            return;
        switch (step.Message)
        {
            case EChatMessage.INVITE when _ringing.ContainsKey(from):
                // Both call each other. One of them goes to the other, who waits.
                if (string.CompareOrdinal(GetClientID(false), from) < 0)
                    AnswerInvite(from, channel, true);
                break;
            case EChatMessage.INVITE when ActiveChannels is { Count: > 0 } && (_ringing.Count > 0 || GetParticipants() is { Count: > 1 }):
                SendRequestDirectGenericMessage_NotSecure(from, channel, EChatMessage.ALREADYINGROUP);
                break;
            case EChatMessage.INVITE:
                await Ring(from, name, channel);
                break;
            case EChatMessage.DECLINED when _invited.Contains(from):
                TellOfResponse(EAction.manualRejection);
                Notify(LocalizationDefDefines.VOICE_DECLINED, name);
                StopRinging(from);
                break;
            case EChatMessage.ALREADYINGROUP when _invited.Contains(from):
                ShowPopup(LocalizationDefDefines.VOICE_INGROUP, LocalizationDefDefines.VOICE_INSOMEGROUP, name);
                StopRinging(from);
                break;
            // The player may have hung up while the other one picked up.
            case EChatMessage.CANJOIN or EChatMessage.ACCEPTED when _channelIdName != channel || !_invited.Contains(from):
                SendRequestDirectGenericMessage_NotSecure(from, channel, EChatMessage.CANJOINNO_CHANNELCLOSED);
                break;
            case EChatMessage.ACCEPTED:
                TellOfResponse(EAction.accept);
                break;
            case EChatMessage.CANJOIN when !UnderMaxLimit():
                SendRequestDirectGenericMessage_NotSecure(from, channel, EChatMessage.CANJOINNO_FULLGROUP);
                // Otherwise the player would read later that there was no answer.
                Notify(LocalizationDefDefines.VOICE_FULLFORINVITE);
                StopRinging(from);
                break;
            case EChatMessage.CANJOIN:
                SendRequestDirectGenericMessage_NotSecure(from, channel, EChatMessage.CANJOINYES);
                break;
            case EChatMessage.CANJOINYES when TakeAccepted():
                _joined = (from, channel);
                CreateVoiceChatGroup(channel);
                SendRequestDirectGenericMessage_NotSecure(from, channel, EChatMessage.ACCEPTED);
                break;
            case EChatMessage.CANJOINNO_CHANNELCLOSED when TakeAccepted():
                ShowPopup(LocalizationDefDefines.VOICE_NOTFOUND, LocalizationDefDefines.VOICE_NOTFOUNDMESSAGE);
                TellOfResponse(EAction.channelClosed);
                break;
            case EChatMessage.CANJOINNO_CHANNELCLOSED when _callers.TryGetValue(from, out var call) && call.Channel == channel:
                _callers.Remove(from);
                TellOfMissedCall(name);
                break;
            case EChatMessage.CANJOINNO_CHANNELCLOSED when _joined == (from, channel) && _channelIdName == channel && !HasOthersThan(from):
                // The caller hung up at the moment in which the player joined.
                LeaveChannel();
                Notify(LocalizationDefDefines.VOICE_NOTFOUNDMESSAGE);
                break;
            case EChatMessage.CANJOINNO_FULLGROUP when TakeAccepted():
                ShowPopup(LocalizationDefDefines.VOICE_FULL, LocalizationDefDefines.VOICE_FULLMESSAGE);
                TellOfResponse(EAction.callFull);
                break;
            case EChatMessage.PRIVACYDISABLED when _invited.Contains(from):
                ShowPopup(LocalizationDefDefines.VOICE_DISABLED, LocalizationDefDefines.VOICE_FOLLOWERSONLYMESSAGE, name);
                TellOfResponse(EAction.privacySettings);
                StopRinging(from);
                break;
            case EChatMessage.PRIVACYFOLLOWERS when _invited.Contains(from):
                ShowPopup(LocalizationDefDefines.VOICE_FOLLOWERSONLY, LocalizationDefDefines.VOICE_FOLLOWERSONLYMESSAGE, name);
                TellOfResponse(EAction.privacySettings);
                StopRinging(from);
                break;
        }

        void TellOfResponse(EAction action) => AnalyticsManager.Event_VoiceInviteResponse(channel, from, GetClientID(false), action);

        // Without this check, anybody could pull the player into a call, with an open microphone.
        bool TakeAccepted()
        {
            if (_accepted != (from, channel))
                return false;
            _accepted = null;
            return true;
        }
    }

    /// <summary>Asks the player whether to pick up. Whoever calls again meanwhile gets the same answer.</summary>
    private async Task Ring(string from, string name, string channel)
    {
        if (_callers.TryGetValue(from, out var call))
        {
            (call.Channel, call.End) = (channel, Clock.UnscaledTime + RingSeconds);
            return;
        }
        _callers[from] = call = new IncomingCall(channel);
        try
        {
            if (IsPlayerBusy)
            {
                // Whoever doesn't see it during a game finds it in the log, and can call back.
                NotificationManager.instance.OrFail().AddSystemNotification(Note(LocalizationDefDefines.VOICE_INVITEMESSAGE, name).SetIsLogged());
                await Pause.Until(() => !IsPlayerBusy || IsOver());
            }
            // Whoever is just writing in the chat must not open the microphone with Enter.
            bool yes = !IsOver() && await UI_Window_YesNoPopup.Ask(
                LocalizationChartData.Format(LocalizationDefDefines.VOICE_INVITEMESSAGE, Markup.Literal(name)),
                LocalizationChartData.GetString(LocalizationDefDefines.VOICE_INVITE), prefersNo: true, isQueued: true,
                LocalizationChartData.GetString(LocalizationDefDefines.VOICE_YES), LocalizationChartData.GetString(LocalizationDefDefines.VOICE_NO),
                isSettled: () => IsOver() || IsInCallWith(from));
            if (!IsWaiting())
                return;
            if (yes || !IsOver())
                AnswerInvite(from, call.Channel, yes);
            else
                TellOfMissedCall(name);
        }
        finally
        {
            if (IsWaiting())
                _callers.Remove(from);
        }

        // The caller may have hung up, or the player has called back.
        bool IsWaiting() => this.Exists() && _callers.GetValueOrDefault(from) == call;
        bool IsOver() => !IsWaiting() || Clock.UnscaledTime >= call.End;
    }

    private static void TellOfMissedCall(string name) =>
        NotificationManager.instance.OrFail().AddSystemNotification(Note(LocalizationDefDefines.VOICE_MISSED, name).SetIsLogged());

    /// <summary>
    /// A question must not open over a game, a film, a glide or another message. So a call first shows as a note, and rings when the player is free.
    /// </summary>
    private static bool IsPlayerBusy => BusyHold.IsPlayerBusy || !CoreWindowManager.IsGoodMoment
        || CoreWindowManager.Windows.Any(static window => window.OrNull() is { IsHoldingInput: true } and IMessageWindow);

    private bool HasOthersThan(string player) => GetParticipants()?.Values.Any(other => !other.IsSelf && other.Account.Name != player) == true;

    private bool IsInCallWith(string player) => onCall && GetParticipants()?.ContainsKey(player) == true;

    private void AnswerInvite(string from, string channel, bool yes)
    {
        if (IsInCallWith(from))
            return;
        if (yes)
            AwaitEntry((from, channel)).FireAndForget();
        SendRequestDirectGenericMessage_NotSecure(from, channel, yes ? EChatMessage.CANJOIN : EChatMessage.DECLINED);
    }

    /// <summary>
    /// The caller's game answers at once whether the player can join. Without an answer, the caller has gone or a connection was lost: nobody knows
    /// whether the call goes on.
    /// </summary>
    private async Task AwaitEntry((string From, string Channel) invitation)
    {
        _accepted = invitation;
        await ServerAnswers.UntilSettledByOthers(() => _accepted != invitation);
        if (!this.Exists() || _accepted != invitation)
            return;
        _accepted = null;
        Notify(LocalizationDefDefines.VOICE_NOSERVICE);
    }
}
