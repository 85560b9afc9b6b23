/// <summary>A row for somebody in the call: the name, whether they speak, and a button to mute them.</summary>
public class UI_VoiceChatMember : BehaviourBase
{
    /// <summary>The first one is visible while the member isn't muted, the second one while they are.</summary>
    [Authored] private List<SceneObject> _muteIcons = [];

    /// <summary>The button that mutes the member. It stays pressed while the member is muted.</summary>
    [Authored] private TamselButton _btnMuteRef;
    [Authored] private SceneObject _talkingRef;
    [Authored] private KxTextLabel _labelPlayerName;

    public VoiceParticipant Participant { get; private set; } = null!;

    protected override void OnStart()
    {
        if (TamselVoiceManager.instance.OrNull() is not { } voice)
            return;
        voice.OnMuteEvent += OnMute;
        voice.OnSpeechDetectedEvent += OnSpeechDetectedEvent;
        // The microphone may have been found missing before this row began to listen.
        OnMute(Participant.ParticipantId);
    }

    protected override void OnDestroy()
    {
        if (TamselVoiceManager.instance.OrNull() is not { } voice)
            return;
        voice.OnMuteEvent -= OnMute;
        voice.OnSpeechDetectedEvent -= OnSpeechDetectedEvent;
    }

    public void Setup(VoiceParticipant participant)
    {
        Participant = participant;
        _talkingRef.SetActive(participant.SpeechDetected);
        _labelPlayerName.Text = Markup.Literal(participant.Account.DisplayName);
        OnMute(participant.ParticipantId);
    }

    public void OnMute(string username)
    {
        if (username != Participant.ParticipantId)
            return;
        // The button can't give sound to somebody who has no microphone, or whom the player has blocked.
        bool isSilent = Participant.OnlyListens || Participant.IsCrossMuted;
        bool isMuted = isSilent || (Participant.IsSelf ? TamselVoiceManager.instance.OrFail().AmIMuted() : Participant.LocalMute);
        _muteIcons[0].SetActive(!isMuted);
        _muteIcons[1].SetActive(isMuted);
        _btnMuteRef.SetIsOnNoNotify(isMuted);
        _btnMuteRef.Interactable = !isSilent;
    }

    public void OnSpeechDetectedEvent(string username, VoiceChannelId channel, bool isSpeaking)
    {
        if (username == Participant.Account.Name)
            _talkingRef.SetActive(isSpeaking);
    }

    [Callable]
    public void BtnClicked_MuteMember()
    {
        if (Participant.IsSelf)
            TamselVoiceManager.instance.OrFail().MuteMyself();
        else
            TamselVoiceManager.instance.OrFail().MuteOtherUser(Participant.ParticipantId, !Participant.LocalMute);
    }
}
