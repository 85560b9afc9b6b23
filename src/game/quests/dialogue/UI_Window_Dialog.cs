using Kx.TextAnimation;

/// <summary>
/// The box in which characters talk to the player: one line at a time, letter by letter, with the answers to choose from. A dialogue
/// opens it with <see cref="OpenDialogWindow"/>, then sends it line after line, and closes it with <see cref="CloseDialogWindow"/>.
/// </summary>
public partial class UI_Window_Dialog : FullScreenWindow
{
    /// <summary>The name that stands for no character, in all languages. Lines with it have no name bar, and neither have thoughts.</summary>
    private const string Narration = "Narration";

    private const float FarthestSpeaker = 6;

    [Authored] private KxSmoothContentSizeFitter? _smoothContentSizeFitter;

    /// <summary>The duration of every fade, in seconds.</summary>
    [Authored] private float _tweenTime = 0.25f;
    [Authored] private TamselAudioInfo? _showDialogueSound;
    [Authored] private UI_TextAnimator? _textAnimator;
    [Authored] private AlphaGroup? nextButton;

    /// <summary>An area behind everything else that works like the next button.</summary>
    [Authored] private SceneObject? nextScrim;

    /// <summary>The speaker's portrait.</summary>
    [Authored] private Picture imageNfcIcon;
    [Authored] private Label dialogText;

    /// <summary>An invisible copy of the line. Its characters are counted before the line shows.</summary>
    [Authored] private Label dialogTextForCalculation;
    [Authored] private Label npcNameText;

    /// <summary>Holds the line. Its opacity is that of the line, because the text animator sets the opacity of each character.</summary>
    [Authored] private AlphaGroup _dialogGroup;
    [Authored] private SceneObject _choiceGroup;
    [Authored] private AlphaGroup _nameBarGroup;
    [Authored] private DialogOption[] dialogOptions = [];

    private SubtitleDelays _subtitleDelays = new();
    private string _npcImageDefId = "";
    private SceneObject? _actorDialoging;
    private int _flip = 1;
    private string _lastParse = "";

    /// <summary>How many characters of the line are visible. The fraction is for the character that just appears.</summary>
    public float VisibleCharacters { get; set; } = float.PositiveInfinity;

    /// <summary>Longer than players need to read a line. They may press Enter once more, and the keys for walking would write in the chat.</summary>
    public override float SecondsWithoutChat => 2.5f;

    public static bool IsInstantiatedAndOpen => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsOpenOrOpening: true };

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Dialog>();

    public override void OnOpen()
    {
        base.OnOpen();
        SceneObject.MoveLast();
        AnimateSize(false);
        DialogueTreeController.MultipleChoiceRequested -= OnMultipleChoiceRequest;
        DialogueTreeController.MultipleChoiceRequested += OnMultipleChoiceRequest;
        NextButtonActive(false);
        _windowIsFresh = true;
    }

    public override void OnOpenComplete()
    {
        base.OnOpenComplete();
        AnimateSize(true);
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        DialogueTreeController.MultipleChoiceRequested -= OnMultipleChoiceRequest;
        // One click too many on the speaker would begin the talk again.
        KxButton.IgnoreHastyPresses();
    }

    private void AnimateSize(bool animated) => _smoothContentSizeFitter.OrNull()?.animationEnabled = animated;

    /// <summary>Says who speaks. Called once the window is open, before the first line.</summary>
    /// <param name="inNPCLocalizedNameDefId">The text with the speaker's name.</param>
    /// <param name="inNPCImageDefId">The speaker's portrait. Empty for none.</param>
    /// <param name="inActorDialoging">The object that moves when a line asks for an expression.</param>
    /// <param name="inIsShopMode">Mirrors the name bar.</param>
    public void Setup(string inNPCLocalizedNameDefId, string inNPCImageDefId, SceneObject? inActorDialoging, bool inIsShopMode)
    {
        _actorDialoging = inActorDialoging;
        _isThought = inNPCLocalizedNameDefId == LocalizationDefDefines.DIALOG_THOUGHT;
        npcNameText.Text = LocalizationChartData.GetDefWithDefID(inNPCLocalizedNameDefId) is null
            ? "Missing Name" : LocalizationChartData.GetString(inNPCLocalizedNameDefId);
        SetImage(inNPCImageDefId);
        _subtitleDelays = new SubtitleDelays();
        if (inIsShopMode && _flip > 0)
            Flip();
        _allowNextScrim = true;
        if (!_isThought && inActorDialoging.Exists())
            FaceEachOther(inActorDialoging);
    }

    /// <summary>Some dialogues belong to an object far away. Then the player has nobody to look at.</summary>
    private static void FaceEachOther(SceneObject speaker)
    {
        var place = speaker.Transform.Position;
        if (Avatar_Local.instance.OrNull() is not { } player || Vector3.Distance(player.Transform.Position, place) > FarthestSpeaker)
            return;
        player.FaceToTalk(place);
        if (IconManager.CalculateBounds(speaker, null).Max.Y - place.Y is > 0 and var height)
            TamselCamera.ShowTalk(place, height);
        else
            TamselCamera.ShowTalk(place);
    }

    /// <summary>Mirrors the name bar. The name on it stays readable, because it is mirrored once more.</summary>
    public void Flip()
    {
        _flip = -_flip;
        _nameBarGroup.Transform.LocalScale = npcNameText.Transform.LocalScale = new Vector3(_flip, 1, 1);
    }

    private void SetImage(string defId)
    {
        imageNfcIcon.Enabled = false;
        _nameBarGroup.SceneObject.SetActive(false);
        _nameBarGroup.Alpha = 0;
        if (defId == _npcImageDefId)
        {
            // Without its picture, the portrait would be a white square.
            if (imageNfcIcon.Sprite.Exists())
                ShowSpeaker();
            return;
        }
        _npcImageDefId = defId;
        imageNfcIcon.Sprite = null;
        if (defId.Length == 0)
            return;
        var picture = ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(defId, true);
        CoreSharedUtils.SetIconUsingImageDefComponent(picture, imageNfcIcon, sprite => TakeImage(defId, sprite), setSprite: false);
    }

    private void TakeImage(string defId, Sprite? sprite)
    {
        // The picture may arrive after the window has closed, or when somebody else speaks.
        if (!this.Exists() || defId != _npcImageDefId || !sprite.Exists())
            return;
        imageNfcIcon.Sprite = sprite;
        ShowSpeaker();
    }

    private void ShowSpeaker()
    {
        if (_npcImageDefId.Length == 0)
            return;
        imageNfcIcon.Enabled = true;
        if (!HasNameBar)
            return;
        _nameBarGroup.SceneObject.SetActive(true);
        Fade(_nameBarGroup, 1);
    }
}

/// <summary>An answer in the dialogue window.</summary>
[Authored]
public class DialogOption
{
    public AlphaGroup group;
    public Label text;
    public LayoutItem? layoutElement;
}

/// <summary>How fast a line appears, in seconds.</summary>
[Authored]
public class SubtitleDelays
{
    public float characterDelay = 0.03f;
    public float sentenceDelay;
    public float commaDelay;
    public float finalDelay = 1.2f;
}
