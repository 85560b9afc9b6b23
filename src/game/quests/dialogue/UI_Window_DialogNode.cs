/// <summary>
/// Shows lines like subtitles, below the world: the player can go on walking meanwhile. Graphs open it with <see cref="OpenSubtitles"/> and send
/// it lines with a <see cref="SubtitleNode"/>.
/// </summary>
public partial class UI_Window_DialogNode : UI_Window
{
    private const int FramesUntilReady = 3;
    private const float QuietestTyping = 0.6f;

    /// <summary>Whether a key shows the whole line at once.</summary>
    [Authored] private bool skipOnInput;

    /// <summary>Whether a line stays until the player presses a key.</summary>
    [Authored] private bool waitForInput;
    [Authored] private AlphaGroup _everything;
    [Authored] private SceneObject subtitlesGroup;
    [Authored] private Label actorSpeech, actorName;
    [Authored] private Picture? actorPortrait;
    [Authored] private SceneObject? waitInputIndicator;
    [Authored] private SubtitleDelays subtitleDelays = new() { characterDelay = 0.05f, sentenceDelay = 0.5f, commaDelay = 0.1f, finalDelay = 1.2f };
    [Authored] private TamselAudioInfo? typingSounds;

    private ClipPlayer? _localSource;
    private Routine? _line;
    private HideHudHold _hud;
    private GameplayInputHold _controls;
    private bool _isSubscribed;

    /// <summary>Whether something else has the whole screen, such as a game. The line waits until that is over.</summary>
    private bool IsCovered => HideHUDCommand.Hidden && !_hud.IsTaken;

    private float Passed => IsCovered ? 0 : Clock.DeltaTime;

    /// <summary>Keys that players press in a game over the lines are not meant for them.</summary>
    private bool IsPressed => !IsCovered && Devices.AnyPressed;

    /// <summary>Opens the window.</summary>
    /// <param name="inSubtitleDelays">How fast the lines appear. Null for the window's own pace.</param>
    /// <param name="callback">Called when the window is ready for the first line.</param>
    public static void Open(bool inHideHud, bool inRemoveControl, SubtitleDelays? inSubtitleDelays, Action<UI_Window_DialogNode>? callback) =>
        CoreWindowManager.OpenWindow<UI_Window_DialogNode>(window =>
        {
            window.Init(inHideHud, inRemoveControl, inSubtitleDelays);
            window.StartRoutine(window.TellReady(callback));
        });

    public static void Close(bool inAnimate) => CoreWindowManager.CloseWindow<UI_Window_DialogNode>(inAnimate);

    private IEnumerator TellReady(Action<UI_Window_DialogNode>? callback)
    {
        for (int frame = 0; frame < FramesUntilReady; frame++)
            yield return null;
        callback?.Invoke(this);
    }

    protected override void MStart()
    {
        base.MStart();
        RememberPlace();
        HideAll();
    }

    public void Init(bool inHideHud, bool inRemoveControl, SubtitleDelays? inSubtitleDelays)
    {
        subtitleDelays = inSubtitleDelays ?? subtitleDelays;
        if (_isSubscribed)
            return;
        _isSubscribed = true;
        DialogueTreeController.SubtitlesRequested += OnSubtitlesRequest;
        DialogueTreeController.SubtitlesFinished += OnDialogueFinished;
        DialogueTreeController.MultipleChoiceRequested += OnMultipleChoiceRequest;
        if (inHideHud)
            _hud.Take();
        if (inRemoveControl)
            _controls.Take();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        _everything.Alpha = IsCovered ? 0 : 1;
        if (subtitlesGroup.ActiveSelf && !IsCovered)
            CalmMoment.LetRead();
        MakeRoom();
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        DialogueTreeController.SubtitlesRequested -= OnSubtitlesRequest;
        DialogueTreeController.SubtitlesFinished -= OnDialogueFinished;
        DialogueTreeController.MultipleChoiceRequested -= OnMultipleChoiceRequest;
        _hud.Release();
        _controls.Release();
    }

    private void OnDialogueFinished()
    {
        _line?.Stop();
        HideAll();
        ClearOptions();
    }

    private void HideAll()
    {
        subtitlesGroup.SetActive(false);
        optionsGroup.SetActive(false);
        optionButton.SceneObject.SetActive(false);
        waitInputIndicator.OrNull()?.SetActive(false);
    }

    private void OnSubtitlesRequest(SubtitlesRequestInfo request)
    {
        _line?.Stop();
        _line = StartRoutine(Say(request));
    }

    private IEnumerator Say(SubtitlesRequestInfo request)
    {
        subtitlesGroup.SetActive(true);
        (actorSpeech.Text, actorName.Text, actorSpeech.Color) = ("", request.actor.name, request.actor.dialogueColor);
        if (actorPortrait.Exists())
        {
            actorPortrait.SceneObject.SetActive(request.actor.portrait.Exists());
            actorPortrait.Sprite = request.actor.portrait;
        }
        string text = request.statement.text;
        yield return request.statement.audio.OrNull() is { } voice ? Speak(text, voice, request.actor) : Type(text);
        if (waitForInput)
        {
            waitInputIndicator.OrNull()?.SetActive(true);
            while (!IsPressed)
                yield return null;
            waitInputIndicator.OrNull()?.SetActive(false);
        }
        subtitlesGroup.SetActive(false);
        request.Continue();
    }

    private IEnumerator Speak(string text, SoundClip voice, DialogueActor actor)
    {
        (actorSpeech.Text, actorSpeech.Revealed) = (text, float.PositiveInfinity);
        var player = actor.node.OrNull()?.Get<ClipPlayer>().OrNull() ?? Source;
        player.PlayOneShot(voice);
        for (float left = voice.Length; left > 0 && !(skipOnInput && IsPressed); left -= Clock.DeltaTime)
            yield return null;
        player.Stop();
    }

    private IEnumerator Type(string text)
    {
        var delays = subtitleDelays;
        // The whole text is there from the start, so the letters don't move while others come.
        (actorSpeech.Text, actorSpeech.Revealed) = (text, 0);
        float left = 0;
        for (int shown = 1; shown <= text.Length; shown++)
        {
            char last = text[shown - 1];
            float pause = last is '.' or '!' or '?' ? delays.sentenceDelay : last == ',' ? delays.commaDelay : 0;
            left += delays.characterDelay + pause;
            while (left > 0)
            {
                yield return null;
                left -= Passed;
                if (skipOnInput && IsPressed)
                    (left, pause, shown, actorSpeech.Revealed) = (0, 0, text.Length, float.PositiveInfinity);
                // The longer pause after a sentence begins and ends with a sound.
                if (pause > 0 && left <= pause)
                {
                    PlayTypeSound();
                    pause = 0;
                }
            }
            if (last == ' ')
                continue;
            actorSpeech.Revealed++;
            PlayTypeSound();
        }
        for (left = waitForInput ? 0 : delays.finalDelay; left > 0; left -= Passed)
            yield return null;
    }

    private ClipPlayer Source => _localSource.OrNull() ?? (_localSource = SceneObject.Add<ClipPlayer>());

    private void PlayTypeSound() => typingSounds?.Play(SceneObject, "volume", Rng.Range(QuietestTyping, 1f));
}
