// The ways to go on: the next button, the area behind everything, the Space key, the key that began the talk, and the answers.
public partial class UI_Window_Dialog
{
    private bool _allowNextScrim = true;
    private bool _allowNextButton = true;

    /// <summary>The player has already chosen an answer to this line.</summary>
    private bool _optionClicked;
    private Sequence? _nextFade;

    /// <summary>Answers take no presses for this many seconds after they have come.</summary>
    private const float SecondsToAppear = 0.5f;

    /// <summary>
    /// The keys that continue a talk choose no answer if the last press was less than this many seconds ago. Players who press them again and
    /// again haven't read the answers.
    /// </summary>
    private const float HastySeconds = 1.2f;

    /// <summary>After this many seconds, players who still press again and again have had time to read the answers.</summary>
    private const float SecondsToRead = 2.5f;

    /// <summary>When the player last tried to go on without choosing an answer.</summary>
    private double _lastPress = double.NegativeInfinity;
    private double _answersSince;

    /// <summary>The answer that was selected when a key was ignored. Players who then select another one have read them.</summary>
    private int? _unreadAnswer;
    private Sequence? _answersFade;

    /// <summary>The line is complete, and the player hasn't gone on yet.</summary>
    private bool _waits;

    private bool IsShowing => _show is { IsActive: true, IsComplete: false };

    /// <summary>The whole line is shown, and the player can go on.</summary>
    public bool IsWaitingForNext => _waits && !_hasChoices;

    /// <summary>The whole line is shown, and the player can choose an answer.</summary>
    public bool IsWaitingForAnswer => _waits && _hasChoices;

    protected override void MUpdate()
    {
        base.MUpdate();
        // A question or a message in front of the talk gets the keys.
        if (!IsOpen || !IsFocused)
            return;
        if ((Keyboard.WasPressed(Key.Space) || TamselInputManager.WasKeyPressed(InputMapConsts.Interact))
            && (IsShowing || !KxButton.IgnoresKeys) && Focus.Selected.OrNull()?.Get<InputField>() is null)
        {
            if (IsWaitingForAnswer)
                ChooseSelected();
            else
                BtnClicked_NextDialog();
        }
        // Enter needs something selected. A click beside the controls, or a message that was in front, may have left nothing selected, or
        // something that is no longer visible.
        if (IsWaitingForAnswer && !IsOptionSelected && _choiceRequestInfo is { } request)
            TakeTouches(request.options.Count);
        else if (IsWaitingForNext && Focus.Selected.OrNull() is not { Active: true } && nextButton.Exists())
            Select(nextButton.SceneObject);
    }

    /// <summary>The keys that lead on also choose the answer that looks selected.</summary>
    private void ChooseSelected()
    {
        int selected = Array.FindIndex(dialogOptions, static option => Focus.Selected.OrNull()?.IsBelowOrSame(option.group.SceneObject) == true);
        if (selected < 0)
            return;
        double now = Clock.UnscaledTime;
        if (now - _lastPress > HastySeconds || now - _answersSince > SecondsToRead || _unreadAnswer is { } unread && unread != selected)
        {
            BtnClicked_DialogOption(selected);
            return;
        }
        (_lastPress, _unreadAnswer) = (now, selected);
        LetAnswersAppear();
    }

    /// <summary>Fades the answers in once more, so that players notice them, and see why a press has done nothing.</summary>
    private void LetAnswersAppear()
    {
        _answersFade?.Kill();
        _answersFade = Tweens.Sequence(this);
        foreach (var option in dialogOptions)
        {
            if (!option.group.Interactable)
                continue;
            option.group.Alpha = 0.25f;
            _answersFade.Insert(0, option.group.TweenAlpha(1, SecondsToAppear));
        }
    }

    [Callable]
    public void BtnClicked_NextDialog()
    {
        _lastPress = Clock.UnscaledTime;
        bool isShowing = IsShowing;
        // A line that has just come isn't shown yet. A second click would skip it.
        if (isShowing ? _isRemovingOldDialogue : _hasChoices || !_waits)
            return;
        _showDialogueSound?.Play(SceneObject);
        if (nextButton.OrNull()?.SceneObject.ActiveSelf != true && nextScrim.OrNull()?.ActiveSelf != true)
        {
            NextButtonActive(true);
            return;
        }
        NextButtonActive(false);
        if (isShowing)
        {
            SkipTextFade();
            if (_hasChoices)
                LetAnswersAppear();
        }
        else
            Answer(0);
    }

    [Callable]
    public void BtnClicked_DialogOption(int inIdx)
    {
        // The next question comes while the old answers still fade out. A second press on one of those isn't meant for it.
        if (_optionClicked || _isRemovingOldDialogue || _choiceRequestInfo is not { } request || (uint)inIdx >= (uint)request.options.Count)
            return;
        _optionClicked = true;
        _showDialogueSound?.Play(SceneObject);
        Answer(request.options.Values.ElementAt(inIdx));
    }

    private void Answer(int index)
    {
        _waits = false;
        _choiceRequestInfo?.SelectOption(index);
    }

    /// <summary>Shows the whole line and its answers at once.</summary>
    private void SkipTextFade() => _show?.Complete();

    /// <summary>Shows or hides the next button and the area behind everything. The button shows only after a whole line without answers.</summary>
    private void NextButtonActive(bool inActive)
    {
        bool isOffered = _allowNextButton && inActive;
        nextScrim.OrNull()?.SetActive(isOffered && _allowNextScrim);
        if (isOffered && nextScrim.Exists())
            Select(nextScrim);
        _nextFade?.Kill();
        if (!nextButton.Exists())
            return;
        _nextFade = Tweens.Sequence(this);
        if (!isOffered || _hasChoices || !_hasDialogue || _textIsAnimating)
            _nextFade.Append(Fade(nextButton, 0)).Call(() => nextButton.SceneObject.SetActive(false));
        else
        {
            _nextFade.Wait(_tweenTime).Call(() =>
            {
                nextButton.SceneObject.SetActive(true);
                Select(nextButton.SceneObject);
            }).Append(Fade(nextButton, 1));
        }
    }

    /// <summary>Keys and gamepads press what is selected. While a popup is open over the talk, they belong to the popup.</summary>
    private void Select(SceneObject control)
    {
        if (ReferenceEquals(CoreWindowManager.GetFocusedWindow(), this) && control.Active && !CorePlatformManager.IsMobilePlatform())
            Focus.Select(control);
    }
}
