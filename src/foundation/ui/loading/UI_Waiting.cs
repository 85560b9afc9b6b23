/// <summary>
/// Three moving dots while the server is asked. They appear a little later than the object, because most answers come sooner and the dots
/// would only flicker.
/// </summary>
public class UI_Waiting : BehaviourBase
{
    private const float Delay = 0.25f;

    [Authored] private SceneObject _dots;

    /// <summary>Makes room for the dots, such as the caption of a button.</summary>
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
