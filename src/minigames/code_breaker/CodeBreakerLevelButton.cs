/// <summary>A level in the list, with the stars that the player has got for it.</summary>
public class CodeBreakerLevelButton : BehaviourBase
{
    private const float LockedAlpha = 0.1f;

    /// <summary>Every tenth level has a red badge.</summary>
    public bool redLevel;
    public KxButton levelButton;
    public KxTextLabel levelText;

    /// <summary>Fades the badge of a locked level, but not its number and its lock.</summary>
    public AlphaGroup canvasGroup;
    public SceneObject levelIcon;
    public SceneObject levelIcon_Red;

    /// <summary>The faces of the selected button: without stars, and with one, two and three.</summary>
    public List<SceneObject> levelIconSelected = [];
    public List<SceneObject> levelIconSelected_Red = [];
    public SceneObject oneStar;
    public SceneObject twoStar;
    public SceneObject threeStar;
    public SceneObject levelLockedIcon;

    private int _level, _stars;
    private bool _locked;

    public long BestScore { get; private set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        this.Listen<CodeBreakerLevelSelectedMessage>(message => SetSelected(message.Level == _level));
    }

    public void SetLevel(int inLevelIndex, CodeBreakerLevel inLevel)
    {
        var game = CodeBreakerGame.instance!;
        _level = inLevelIndex;
        levelText.Text = $"{inLevelIndex + 1}";
        _locked = game.levelsUnlockedUserVar.Value < inLevelIndex;
        BestScore = game.levelScoresUserVar[inLevelIndex];
        _stars = inLevel.GetStarCount(BestScore);
        SetSelected(false);
    }

    public void SetSelected(bool inSelected)
    {
        foreach (var face in (IEnumerable<SceneObject>)[levelIcon, levelIcon_Red, levelLockedIcon, .. levelIconSelected, .. levelIconSelected_Red])
            face.SetActive(false);
        levelButton.Interactable = !_locked;
        canvasGroup.Alpha = _locked ? LockedAlpha : 1;
        levelLockedIcon.SetActive(_locked);
        var selected = redLevel ? levelIconSelected_Red : levelIconSelected;
        (inSelected && !_locked ? selected[_stars] : redLevel ? levelIcon_Red : levelIcon).SetActive(true);
        oneStar.SetActive(_stars == 1);
        twoStar.SetActive(_stars == 2);
        threeStar.SetActive(_stars == 3);
    }

    [Callable]
    public void BtnClicked_LevelSelected()
    {
        if (_locked)
            return;
        CoreMessageManager.SendMessage(new CodeBreakerLevelSelectedMessage(_level));
        CodeBreakerAudio.PlayLevelButtonSelected();
    }
}
