/// <summary>Shows a sign over the whole screen for a moment, then closes itself.</summary>
public class UI_Window_RevealEnigma : UI_Window
{
    public enum EnigmaType { Stag = 0, Beetle = 1, Vazozor = 2 }

    /// <summary>How long the sign shows, in seconds.</summary>
    [Authored] private float _animationDuration = 1;

    /// <summary>One effect for each sign, in the order of <see cref="EnigmaType"/>.</summary>
    [Authored] private List<SceneObject> _enigmaFX = [];

    /// <summary>Called once, also if the player closes the window early.</summary>
    public Action? OnEnigmaRevealComplete;

    protected override bool HoldsInput => true;

    public static void OpenWindow(EnigmaType inType, Action? inOnCompleteAction) =>
        CoreWindowManager.OpenWindow<UI_Window_RevealEnigma>(window => window.Setup(inType, inOnCompleteAction));

    public static void QueueWindow(EnigmaType inType, Action? inOnCompleteAction) => CoreWindowManager.QueueWindow<UI_Window_RevealEnigma>(
        CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inType, inOnCompleteAction));

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_RevealEnigma>();

    public void Setup(EnigmaType inType, Action? inOnCompleteAction)
    {
        // The window may still show another sign. Its caller is told first, so that it doesn't wait for ever.
        Complete();
        OnEnigmaRevealComplete = inOnCompleteAction;
        for (int i = 0; i < _enigmaFX.Count; i++)
            _enigmaFX[i].SetActive(i == (int)inType);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        StartRoutine(CloseAfterwards());
    }

    public override void OnClose(bool inAnimate)
    {
        Complete();
        base.OnClose(inAnimate);
    }

    private IEnumerator CloseAfterwards()
    {
        yield return Wait.Seconds(_animationDuration);
        Close();
    }

    private void Complete()
    {
        var complete = OnEnigmaRevealComplete;
        OnEnigmaRevealComplete = null;
        complete?.Invoke();
    }
}
