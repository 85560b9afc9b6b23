/// <summary>A level in the list, with the stars that the player has got for it.</summary>
public class BuildersFollyUI_LevelButton : BehaviourBase
{
    /// <summary>Locked levels stay readable.</summary>
    private const float LockedAlpha = 0.55f;

    public KxButton levelButton;
    public Label levelText;
    public AlphaGroup canvasGroup;
    public SceneObject levelIcon;
    public SceneObject levelIconSelected;
    public SceneObject levelLockedIcon;
    public BuildersFollyUI_Stars stars;

    private int _level;
    private bool _locked;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Each button hears every choice and compares the level with its own index, so the button
        // chosen before loses its mark without anyone keeping a reference to it.
        this.Listen<CodeBreakerLevelSelectedMessage>(message => SetSelected(message.Level == _level));
    }

    public void SetLevel(int inLevelIndex, BuildersFollyLevel_Scriptable level)
    {
        (_level, _locked) = (inLevelIndex, !level.isUnlocked);
        // Indices count from 0 but players count from 1, so index 0 reads "1".
        levelText.Text = $"{inLevelIndex + 1}";
        SetSelected(false);
        // No level has other results than these.
        stars.Show(level.highScore is > 0 and <= 30 && level.highScore % 5 == 0 ? level.highScore : 0);
    }

    public void SetSelected(bool inSelected)
    {
        // The lock outranks the choice: a locked button shows the plain icon even if inSelected is
        // true. This reads _locked, so SetLevel stores that first.
        levelButton.Interactable = !_locked;
        canvasGroup.Alpha = _locked ? LockedAlpha : 1;
        levelLockedIcon.SetActive(_locked);
        levelIconSelected.SetActive(inSelected && !_locked);
        levelIcon.SetActive(!inSelected || _locked);
    }

    [Callable]
    public void BtnClicked_LevelSelected()
    {
        if (_locked || BuildersFollyGame.instance!.IsWaitingForResponse)
            return;
        // The button doesn't mark itself here. It hears its own message like the others, and
        // SetSelected follows from that.
        CoreMessageManager.SendMessage(new CodeBreakerLevelSelectedMessage(_level));
        BuildersFollyAudio.PlayLevelSelect();
    }
}
