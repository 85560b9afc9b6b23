/// <summary>The host says a line. The game pauses meanwhile.</summary>
public class CodeBreakerDialogPopup : BehaviourBase
{
    private const string ShowGroup = "CB_ShowDialog", HideGroup = "CB_HideDialog";

    /// <summary>The host's expressions.</summary>
    public List<Sprite> characterEmotes = [];
    public KxTextLabel? dialogueText;
    public KxImage? dialogEmoteImage;

    /// <summary>The player can't tap a line away earlier, so that nobody misses it by chance.</summary>
    public float minDisplayTime = 0.5f;

    /// <summary>Tells that a tap closes the line.</summary>
    public SceneObject? tapHint;

    private float _timer;
    private bool _allowSkip, _skipped;

    /// <summary>
    /// Starts as true, because ShowPopup returns early while a line is open and the first line has
    /// to get through.
    /// </summary>
    public bool hiding { get; private set; } = true;

    public void ShowDialogTextById(string localizationDefId, int emote, bool allowSkip) =>
        ShowDialogText(LocalizationChartData.GetString(localizationDefId), emote, allowSkip);

    /// <summary>
    /// Also works while a line is open: the text and face are replaced, and the timer starts again,
    /// so the new line gets its own minimum time.
    /// </summary>
    public void ShowDialogText(string text, int emote, bool allowSkip)
    {
        ShowPopup();
        dialogueText.OrNull()?.Text = text;
        ShowEmote(emote);
        tapHint.OrNull()?.SetActive(allowSkip);
        (_timer, _allowSkip, _skipped) = (0, allowSkip, false);
    }

    public void ShowPopup()
    {
        // A line that replaces an open one must not send a second pause, because the game counts
        // pauses and closing the popup sends one release.
        if (!hiding)
            return;
        // The last line may still be fading.
        Tweens.WithId(HideGroup).Pause();
        CoreUIUtils.PlayTweenGroup(ShowGroup, startOver: true);
        hiding = false;
        CodeBreakerGamePausedMessage.Send(true);
    }

    public void HidePopup()
    {
        if (!hiding)
        {
            Tweens.WithId(ShowGroup).Pause();
            CoreUIUtils.PlayTweenGroup(HideGroup, startOver: true);
        }
        hiding = true;
        CodeBreakerGamePausedMessage.Send(false);
    }

    [NotYetUsed("Use HidePopup.")]
    public void CloseDialogText() => HidePopup();

    public void ShowEmote(int index)
    {
        // The cast turns a negative index into a huge number, so one comparison rejects both -1
        // and an index past the end. The old face then stays.
        if (dialogEmoteImage.Exists() && (uint)index < (uint)characterEmotes.Count)
            dialogEmoteImage.Sprite = characterEmotes[index];
    }

    protected override void OnUpdate()
    {
        if (hiding)
            return;
        // The time is checked before this frame is added, and an early tap is not remembered. With
        // a minimum of 0.5 and frames of 0.2 seconds, the checks see 0, 0.2, 0.4 and 0.6, so the
        // fourth frame is the first to accept a tap. Without _allowSkip, the line stays until
        // something calls HidePopup.
        _skipped |= _allowSkip && _timer >= minDisplayTime && CodeBreakerGame.WasTextRead;
        _timer += Clock.DeltaTime;
        if (_skipped)
            HidePopup();
    }
}
