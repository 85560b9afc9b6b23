// The answers that players can choose from, sometimes only for some seconds.
public partial class UI_Window_DialogNode
{
    [Authored] private SceneObject optionsGroup;

    /// <summary>The button that is copied for each answer.</summary>
    [Authored] private Button optionButton;

    private readonly Dictionary<Button, int> cachedButtons = [];

    /// <summary>The question that waits for an answer. The time of an earlier one may still run.</summary>
    private MultipleChoiceRequestInfo? _asked;

    /// <summary>The window for talks shows its questions itself.</summary>
    private void OnMultipleChoiceRequest(MultipleChoiceRequestInfo request)
    {
        if (UI_Window_Dialog.IsInstantiatedAndOpen || request.options.Count == 0)
            return;
        ClearOptions();
        optionsGroup.SetActive(true);
        foreach (var (answer, index) in request.options)
        {
            var button = optionButton.SceneObject.Copy(optionsGroup, active: true).Get<Button>()!;
            button.GetInChildren<Label>(inactive: true)!.Text = answer.text;
            button.onClick.Add(() => Finalise(request, index));
            cachedButtons.Add(button, index);
        }
        _asked = request;
        if (request.availableTime > 0)
            StartRoutine(CountDown(request));
    }

    /// <summary>The answers fade. Without a choice, the last one counts.</summary>
    private IEnumerator CountDown(MultipleChoiceRequestInfo request)
    {
        var group = optionsGroup.Get<AlphaGroup>();
        for (float passed = 0; passed < request.availableTime && ReferenceEquals(_asked, request); passed += Clock.DeltaTime)
        {
            group.OrNull()?.Alpha = 1 - passed / request.availableTime;
            yield return null;
        }
        Finalise(request, request.options.Values.Last());
    }

    private void Finalise(MultipleChoiceRequestInfo request, int index)
    {
        if (!ReferenceEquals(_asked, request))
            return;
        ClearOptions();
        request.SelectOption(index);
    }

    private void ClearOptions()
    {
        _asked = null;
        optionsGroup.Get<AlphaGroup>().OrNull()?.Alpha = 1;
        optionsGroup.SetActive(false);
        foreach (var button in cachedButtons.Keys)
            button.OrNull()?.SceneObject.Destroy();
        cachedButtons.Clear();
    }
}
