/// <summary>
/// Shows three moving dots, or something else, while the game waits for the server. They appear after a moment, because most answers come
/// sooner and the dots would only flicker.
/// </summary>
public class UI_Waiting : BehaviourBase
{
    private const float Delay = 0.25f;

    [Authored] private SceneObject _dots;

    /// <summary>This object is hidden while the dots are shown, because they take its place. Usually it is the caption of a button.</summary>
    [Authored] private SceneObject? _hides;

    protected override void OnEnable() => StartRoutine(ShowSoon());

    protected override void OnDisable() => ShowDots(false);

    private IEnumerator ShowSoon()
    {
        yield return Wait.Seconds(Delay);
        ShowDots(true);
    }

    private void ShowDots(bool shown)
    {
        _dots.SetActive(shown);
        _hides.OrNull()?.SetActive(!shown);
    }

    /// <summary>Shows the dots until the answer is there. The control that they stand on can't be used meanwhile.</summary>
    public async Task<T> During<T>(Task<T> answer)
    {
        var blocked = GetInParents<Widget>().OrNull()?.SceneObject.GetOrAdd<AlphaGroup>();
        blocked.OrNull()?.Interactable = false;
        SceneObject.SetActive(true);
        try
        {
            return await answer;
        }
        finally
        {
            SceneObject.OrNull()?.SetActive(false);
            blocked.OrNull()?.Interactable = true;
        }
    }
}
