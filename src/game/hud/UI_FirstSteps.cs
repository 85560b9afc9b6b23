/// <summary>
/// Tells new players the most important keys. A step gets a tick when the player has done it. The card goes for good soon after
/// the player has tried to walk, look around and jump, or when it is closed.
/// </summary>
public class UI_FirstSteps : BehaviourBase
{
    private const string DoneKey = "UI_FirstSteps_Done";
    private const float SecondsToReadOn = 25;
    private const float FadeSeconds = 0.5f;

    /// <summary>The steps that every player has to know.</summary>
    [Authored] private List<UI_FirstStep> _neededSteps = [];
    [Authored] private AlphaGroup _group;

    protected override void OnStart()
    {
        if (CorePlatformManager.IsMobilePlatform() || LocalSaveManager.instance.GetBool(DoneKey, true))
            SceneObject.SetActive(false);
        else
            StartRoutine(WaitForSteps());
    }

    private IEnumerator WaitForSteps()
    {
        while (!_neededSteps.TrueForAll(static step => step.IsDone))
            yield return null;
        yield return Wait.Seconds(SecondsToReadOn);
        BtnClicked_Close();
    }

    [Callable]
    public void BtnClicked_Close()
    {
        LocalSaveManager.instance.SetBool(DoneKey, true, true);
        _group.BlocksPointer = false;
        _group.TweenAlpha(0, FadeSeconds).OnComplete(() => SceneObject.SetActive(false));
    }
}
