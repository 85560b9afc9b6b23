/// <summary>A note on the sheet: the colours of a guess, and how good it was.</summary>
public class CodeNoteUI : BehaviourBase
{
    private const float RevealSeconds = 0.5f, RevealStep = 0.05f, HintsDelay = 0.25f;

    /// <summary>One picture for each position.</summary>
    public List<KxImage> code = [];

    /// <summary>Pegs of another layout, which stay hidden.</summary>
    public List<KxImage> hintsMiddle = [];

    /// <summary>One peg for each position.</summary>
    public List<KxImage> hintsTopBottom = [];

    /// <summary>The pictures of the colours, in their order.</summary>
    [EnumList(typeof(CodeColor))] public List<Sprite?> ingredients = [];
    public KxImage? allWrongImage;
    public KxImage? allCorrectImage;
    public SceneObject? someHintsContainer;

    /// <summary>Behind pegs without a right place, and with one.</summary>
    public SceneObject? someHintsOkBackground;
    public SceneObject? someHintsGoodBackground;

    /// <summary>What tells how good the guess was. Without it, the note only shows colours.</summary>
    public SceneObject? allHintsContainer;
    public Sprite? correctPlaceHintSprite;
    public Sprite? incorrectPlaceHintSprite;
    public Sprite? wrongHintSprite;
    public SceneObject? hintFx_AllWrong;
    public SceneObject? hintFx_AllRight;
    public SceneObject? hintFx_SomeCorrectPosition;
    public SceneObject? hintFx_SomeIncorrectPosition;
    public KxImage? separator;

    private SceneObject? _revealFx;
    private int _revealSfxCounter;

    public CodeAttempt? NoteAttempt { get; private set; }

    public void SetCodeLength(int n)
    {
        for (int i = 0; i < code.Count; i++)
            code[i].SceneObject.SetActive(i < n);
    }

    public void SetNote(CodeAttempt attempt)
    {
        NoteAttempt = attempt;
        for (int i = 0; i < Math.Min(code.Count, attempt.Code.codeLength); i++)
        {
            var picture = ingredients.ElementAtOrDefault(EnumListAttribute.EnumValueToIndex(attempt.Code.sequence[i])).OrNull();
            code[i].Sprite = picture;
            code[i].Color = Color.White.WithAlpha(picture.Exists() ? 1 : 0);
        }
        if (!allHintsContainer.Exists())
            return;
        allWrongImage.OrNull()?.SceneObject.SetActive(false);
        allCorrectImage.OrNull()?.SceneObject.SetActive(false);
        someHintsContainer.OrNull()?.SetActive(false);
        if (attempt.AllHintsCorrect)
        {
            allCorrectImage.OrNull()?.SceneObject.SetActive(true);
            _revealFx = hintFx_AllRight;
        }
        else if (attempt.AllHintsWrong)
        {
            allWrongImage.OrNull()?.SceneObject.SetActive(true);
            _revealFx = hintFx_AllWrong;
        }
        else
            ShowPegs(attempt);
    }

    /// <summary>Pegs for right places come first, then those for misplaced colours. No peg belongs to a certain position.</summary>
    private void ShowPegs(CodeAttempt attempt)
    {
        someHintsContainer.OrNull()?.SetActive(true);
        DisableAllHints();
        bool isGood = attempt.HasCorrectPlaceHint;
        someHintsGoodBackground.OrNull()?.SetActive(isGood);
        someHintsOkBackground.OrNull()?.SetActive(!isGood);
        for (int i = 0; i < Math.Min(hintsTopBottom.Count, attempt.Code.codeLength); i++)
        {
            hintsTopBottom[i].Sprite = i >= attempt.Hint.hints.Count ? wrongHintSprite
                : attempt.Hint.hints[i] == CodeHintType.CorrectPlace ? correctPlaceHintSprite : incorrectPlaceHintSprite;
            hintsTopBottom[i].SceneObject.Parent!.SetActive(true);
        }
        _revealFx = isGood ? hintFx_SomeCorrectPosition : hintFx_SomeIncorrectPosition;
    }

    public void DisableAllHints()
    {
        foreach (var peg in hintsMiddle.Concat(hintsTopBottom))
            peg.SceneObject.Parent!.SetActive(false);
    }

    public void SetSeparatorVisible(bool visible) => separator.OrNull()?.SceneObject.SetActive(visible);

    /// <summary>The colours pop up one after another, and then the answer.</summary>
    public void RevealNotes()
    {
        _revealSfxCounter = 0;
        int shown = 0;
        foreach (var picture in code.Where(static picture => picture.SceneObject.ActiveSelf))
        {
            picture.Transform.LocalScale = Vector3.Zero;
            picture.Transform.TweenScale(1, RevealSeconds).Eased(Ease.OutBack, 3).After(shown++ * RevealStep).OnStart(PlayNextColor);
        }
        if (!allHintsContainer.Exists())
            return;
        allHintsContainer.SetActive(true);
        allHintsContainer.Transform.LocalScale = Vector3.Zero;
        allHintsContainer.Transform.TweenScale(1, RevealSeconds).Eased(Ease.OutBack, 5).After(shown * RevealStep + HintsDelay)
            .OnStart(() => _revealFx.OrNull()?.SetActive(true));
    }

    private void PlayNextColor() => CodeBreakerAudio.PlayIngredientTypeCollide(NoteAttempt!.Code.sequence.ElementAtOrDefault(_revealSfxCounter++));
}
