// Shows the lines of a dialogue and their answers.
public partial class UI_Window_Dialog
{
    private const string ShowId = "ShowDialogue";
    private const float FirstPause = 0.5f, LaterPause = 0.15f;

    /// <summary>The last characters fade in over some steps, so the line takes a few steps more than it has characters.</summary>
    private const int FadingSteps = 4;
    private const float AllCharacters = 9999;

    /// <summary>
    /// The latest request. ShowNextFrame compares against it by reference, and the player's answer
    /// is sent to it.
    /// </summary>
    private MultipleChoiceRequestInfo? _choiceRequestInfo;
    private Sequence? _show;

    /// <summary>The old line is still fading out.</summary>
    private bool _isRemovingOldDialogue;
    private bool _textIsAnimating;

    /// <summary>No line has been shown since the window opened.</summary>
    private bool _windowIsFresh = true;
    private bool _hasDialogue, _hasChoices, _isThought, _isNarration;

    private bool HasNameBar => _hasDialogue && !_isThought && !_isNarration;

    public void OnMultipleChoiceRequest(MultipleChoiceRequestInfo inInfo)
    {
        // The request and its flags change at once, but the old line stays on screen until
        // ShowDialogue runs a frame later. With _waits off and no sequence running, a press on
        // next does nothing in between.
        _choiceRequestInfo = inInfo;
        _waits = false;
        _allowNextButton = inInfo.allowNextButton;
        _hasDialogue = inInfo.statement.text.Length > 0;
        // A single answer without text only means "go on".
        _hasChoices = inInfo.options.Count > 1 || inInfo.options.Keys.Any(static option => option.text.Length > 0);
        // Read from the label, so Setup must have set the name before the first request comes.
        _isNarration = npcNameText.Text == Narration;
        if (_hasDialogue)
        {
            _dialogGroup.SceneObject.SetActive(true);
            // A fresh window has no old line to fade out, so the text goes in now, with no
            // character visible, and gets its frame for the layout. Otherwise the old text must
            // stay until SetLine replaces it.
            if (_windowIsFresh)
            {
                SetDialogText(inInfo.statement.text);
                VisibleCharacters = 0;
            }
        }
        StartRoutine(ShowNextFrame(inInfo));
    }

    /// <summary>The texts need a frame for their layout.</summary>
    private IEnumerator ShowNextFrame(MultipleChoiceRequestInfo request)
    {
        yield return null;
        // If two requests come within one frame, only the later one is shown. A window that has
        // closed meanwhile shows neither.
        if (ReferenceEquals(request, _choiceRequestInfo) && IsOpenOrOpening)
            ShowDialogue(request);
    }

    private void SetDialogText(string text)
    {
        // In a fresh window the same text comes twice, from OnMultipleChoiceRequest and from
        // SetLine. It is parsed only the first time.
        if (text == _lastParse)
            return;
        _lastParse = text;
        dialogText.Text = DialogUtils.ParseDialog(text, SceneObject, _actorDialoging);
    }

    private void ShowDialogue(MultipleChoiceRequestInfo request)
    {
        _show?.Kill();
        _answersFade?.Kill();
        _optionClicked = _waits = false;
        _textIsAnimating = true;
        // As _textIsAnimating is already true, this hides the button and only offers the area
        // behind, so that a click can complete the sequence.
        NextButtonActive(true);
        dialogTextForCalculation.Text = DialogUtils.ParseDialog(request.statement.text, null, null);
        var show = _show = Tweens.Sequence(this).WithId(ShowId);
        if (_windowIsFresh)
        {
            _isRemovingOldDialogue = _windowIsFresh = false;
            SetLine(request);
            SetOptions(request);
            show.Wait(FirstPause);
        }
        else
            ReplaceLine(show, request);
        if (_hasDialogue)
            show.Append(FadeInText());
        if (_hasChoices)
            ShowOptions(show, request);
        if (_textAnimator.Exists())
            show.Append(Tweens.To(_textAnimator, static it => it.AnimationStrength, static (it, value) => it.AnimationStrength = value, 0, 0.25f));
        // Also the end of a skipped line, because SkipTextFade completes the sequence.
        // _textIsAnimating must be off before NextButtonActive, or the button would stay hidden.
        // TakeTouches comes last, since NextButtonActive may have moved the selection away from
        // the answers.
        show.OnComplete(() =>
        {
            _textIsAnimating = false;
            _waits = true;
            ShowWholeLine();
            NextButtonActive(true);
            if (_hasChoices)
            {
                (_answersSince, _unreadAnswer) = (Clock.UnscaledTime, null);
                TakeTouches(request.options.Count);
            }
        });
    }

    private Tween Fade(AlphaGroup part, float opacity) => part.TweenAlpha(opacity, _tweenTime).Eased(Ease.Linear);

    private void ReplaceLine(Sequence show, MultipleChoiceRequestInfo request)
    {
        // Until the old line is gone, presses on next and on the old answers are ignored.
        _isRemovingOldDialogue = true;
        show.Insert(0, Fade(_dialogGroup, 0));
        foreach (var option in dialogOptions)
            show.Insert(0, Fade(option.group, 0));
        show.CallAt(_tweenTime, () => SetLine(request));
        // The flags already describe the new line, so the name bar changes along with it.
        if (HasNameBar)
        {
            show.CallAt(_tweenTime, () => _nameBarGroup.SceneObject.SetActive(true));
            show.Insert(_tweenTime, Fade(_nameBarGroup, 1));
        }
        else
        {
            show.Insert(0, Fade(_nameBarGroup, 0));
            show.CallAt(_tweenTime, () => _nameBarGroup.SceneObject.SetActive(false));
        }
        show.CallAt(_tweenTime, () =>
        {
            _isRemovingOldDialogue = false;
            SetOptions(request);
        });
        // With a _tweenTime of 0.25, the old line is gone at 0.25 s, the name bar is there at 0.5
        // s, and the new text starts at 0.65 s. Without a name bar it starts at 0.4 s.
        show.Wait(LaterPause);
    }

    private void SetLine(MultipleChoiceRequestInfo request)
    {
        _dialogGroup.SceneObject.SetActive(_hasDialogue);
        SetDialogText(request.statement.text);
        dialogText.Color = request.actor.dialogueColor;
        // Stays at 0 through the pause, until FadeInText starts.
        _dialogGroup.Alpha = 0;
        VisibleCharacters = 0;
        _textAnimator.OrNull()?.AnimationStrength = 1;
    }

    private void SetOptions(MultipleChoiceRequestInfo request)
    {
        _choiceGroup.SetActive(_hasChoices);
        // The finger that has chosen the last answer is gone. A new one in its place must not look chosen.
        if (CorePlatformManager.IsMobilePlatform() && IsOptionSelected)
            Focus.Select(null);
        // A row is a position among the options, not the value to answer with. If ChoiceNode
        // leaves out choice 1 of 0, 1 and 2, row 1 stands for choice 2, and
        // BtnClicked_DialogOption looks that value up by the row.
        var answers = request.options.ToList();
        for (int row = 0; row < dialogOptions.Length; row++)
        {
            var option = dialogOptions[row];
            option.group.Alpha = 0;
            // Rows take no presses until TakeTouches, which also tells by BlocksPointer whether
            // the answers have just come.
            option.group.Interactable = option.group.BlocksPointer = false;
            option.group.SceneObject.SetActive(row < answers.Count);
            if (row < answers.Count)
                option.text.Text = answers[row].Key.text;
        }
        if (answers.Count > dialogOptions.Length)
            Dbg.LogError($"A dialogue offers {answers.Count} answers, but the window has only {dialogOptions.Length} rows.", this);
    }

    /// <summary>Shows the line character by character.</summary>
    private Tween FadeInText()
    {
        // Spaces take no time. "Hi there" has 7 other characters, so it takes 7 + 4 = 11 steps, or
        // 0.33 s at 0.03 s each.
        int count = FadingSteps;
        var info = dialogTextForCalculation.Info;
        for (int i = 0; i < info.CharacterCount; i++)
        {
            if (info.Characters[i].Code is not (' ' or 0))
                count++;
        }
        return Tweens.Run(0, count, _subtitleDelays.characterDelay * count, value => VisibleCharacters = value, this)
            .Eased(Ease.Linear)
            .OnStart(() => _dialogGroup.Alpha = 1)
            .OnComplete(ShowWholeLine);
    }

    private void ShowWholeLine()
    {
        VisibleCharacters = AllCharacters;
        _dialogGroup.Alpha = 1;
    }

    private void ShowOptions(Sequence show, MultipleChoiceRequestInfo request)
    {
        // The end of the text so far. After a first pause of 0.5 s and 0.33 s of text, the answers
        // come at 0.83 s. They can be clicked from then on, while the keys that lead on wait for
        // the end of the sequence.
        float start = show.Duration;
        show.CallAt(start, () =>
        {
            NextButtonActive(false);
            TakeTouches(request.options.Count);
        });
        foreach (var option in dialogOptions.Take(request.options.Count))
            show.Insert(start, Fade(option.group, 1));
    }

    /// <summary>Lets the player choose, with the first answer selected for keys and gamepads.</summary>
    private void TakeTouches(int count)
    {
        // Players who press fast meant the text, not an answer that has only just come. It may also have come below the pointer.
        if (count > 0 && !dialogOptions[0].group.BlocksPointer)
            KxButton.IgnoreHastyPresses(SecondsToAppear);
        // This runs again when the sequence completes and when the selection is lost, so the check
        // above must read BlocksPointer before it is set here.
        foreach (var option in dialogOptions.Take(count))
            option.group.Interactable = option.group.BlocksPointer = true;
        // An answer that the player has already selected stays selected.
        if (count > 0 && !IsOptionSelected)
            Select(dialogOptions[0].group.SceneObject);
    }

    private bool IsOptionSelected => Focus.Selected.OrNull() is { } selected && selected.IsBelowOrSame(_choiceGroup);
}
