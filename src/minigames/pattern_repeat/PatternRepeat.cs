/// <summary>Some of the buttons in a ring light up one after another, and the player presses them in the same order.</summary>
public class PatternRepeat : QuickGamesBase
{
    /// <summary>The button that is copied for each place of the ring.</summary>
    public PatternRepeatObject objectToRepeat = null!;
    public Sprite offImage = null!;
    public Sprite onImage = null!;

    /// <summary>The picture on a button that was right.</summary>
    public Sprite goodImage = null!;

    /// <summary>The picture on a button that was wrong.</summary>
    public Sprite badImage = null!;
    public int numberOfObjectsToChooseFrom = 8;
    public float distanceFromCenterToPlace = 100;
    public int numberOfobjectsInPattern = 4;

    /// <summary>How long each button is lit, in seconds.</summary>
    public float timeToShowGood = 1;
    public float timeBetweenShowing = 0.25f;

    /// <summary>The sound of each place, beginning at the top.</summary>
    [Authored] private List<TamselAudioInfo> _tones = [];

    private readonly List<PatternRepeatObject> _repeatingObjects = [];
    private readonly List<PatternRepeatObject> _allObjects = [];
    private int _repeatIndex;

    /// <summary>Turns a vector counter-clockwise.</summary>
    public static Vector2 RotateV2(Vector2 v, float degrees)
    {
        var (sine, cosine) = MathF.SinCos(degrees * Maths.ToRadians);
        return new Vector2(v.X * cosine - v.Y * sine, v.X * sine + v.Y * cosine);
    }

    protected override void MStart()
    {
        var places = Enumerable.Range(0, numberOfObjectsToChooseFrom).OrderBy(static _ => Rng.Value).Take(numberOfobjectsInPattern).ToHashSet();
        for (int i = 0; i < numberOfObjectsToChooseFrom; i++)
            AddButton(i, places.Contains(i));
        objectToRepeat.SceneObject.Destroy();
        base.MStart();
    }

    private void AddButton(int place, bool isInPattern)
    {
        var button = objectToRepeat.SceneObject.Copy(objectToRepeat.SceneObject.Parent, active: true).Get<PatternRepeatObject>()!;
        var at = RotateV2(new Vector2(0, distanceFromCenterToPlace), 360f / numberOfObjectsToChooseFrom * place);
        button.Transform.LocalPosition = new Vector3(at, 0);
        button.SceneObject.Name = $"Place{place}";
        button.button.Interactable = false;
        (button.Game, button.Tone) = (this, _tones.ElementAtOrDefault(place));
        _allObjects.Add(button);
        if (!isInPattern)
            return;
        button.patternIndex = place;
        _repeatingObjects.Add(button);
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return Wait.Seconds(timeBetweenShowing);
        // The places are numbered counter-clockwise, and the pattern runs clockwise.
        _repeatingObjects.Sort(static (one, other) => other.patternIndex.CompareTo(one.patternIndex));
        foreach (var shown in _repeatingObjects)
        {
            shown.image.Sprite = onImage;
            shown.Sound();
            yield return Wait.Seconds(timeToShowGood);
            shown.image.Sprite = offImage;
            yield return Wait.Seconds(timeBetweenShowing);
        }
        if (QuickGamesState != EQuickGamesState.INTRO)
            yield break;
        Allow(true);
        ShowProgress();
        Focus.Select(_allObjects[0].button.SceneObject);
        yield return base.ShowIntro();
    }

    private void Allow(bool presses)
    {
        foreach (var any in _allObjects)
            any.button.Interactable = presses;
    }

    private void ShowProgress() => _quickGamesHUD!.SetScore(
        LocalizationChartData.GetString(LocalizationDefDefines.PATTERN_BELLS), $"{_repeatIndex} / {numberOfobjectsInPattern}");

    /// <returns>Whether it was the right button.</returns>
    public bool ButtonClick(int inIndex)
    {
        if (QuickGamesState != EQuickGamesState.PLAYING)
            return false;
        bool isRight = inIndex == _repeatingObjects[_repeatIndex].patternIndex;
        if (isRight)
            _repeatIndex++;
        ShowProgress();
        if (isRight && _repeatIndex < numberOfobjectsInPattern)
            return true;
        QuickGamesResults = isRight ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
        QuickGameResults();
        return isRight;
    }

    protected override IEnumerator ShowResults()
    {
        Allow(false);
        if (QuickGamesResults == EQuickGamesResults.LOSE && !IsClosed)
            _repeatingObjects[_repeatIndex].image.Sprite = onImage;
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
