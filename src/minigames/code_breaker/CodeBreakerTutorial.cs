/// <summary>
/// The first steps in the kitchen. The player mixes two guesses in a given order; the answers come from here, and not from the server.
/// </summary>
public class CodeBreakerTutorial : BehaviourBase
{
    private const float FirstStepDelay = 1.51f, MixDelay = 0.5f;
    private const int FirstState = 0, FirstAnswer = 9, SecondAnswer = 17, LastState = 19;

    private enum Way { Tap, Select, Drop, Mix }

    /// <summary>
    /// The player's action that leads from each state to the next one. State 11 needs no selection, because red is still at the bottom of the
    /// wheel.
    /// </summary>
    private static readonly (Way Way, CodeColor Color)[] _ways =
    [
        default, (Way.Tap, default),
        (Way.Select, CodeColor.Blue), (Way.Drop, CodeColor.Blue), (Way.Select, CodeColor.Yellow), (Way.Drop, CodeColor.Yellow),
        (Way.Select, CodeColor.Red), (Way.Drop, CodeColor.Red), (Way.Mix, default), (Way.Tap, default), (Way.Tap, default),
        (Way.Drop, CodeColor.Red), (Way.Select, CodeColor.Yellow), (Way.Drop, CodeColor.Yellow),
        (Way.Select, CodeColor.Blue), (Way.Drop, CodeColor.Blue), (Way.Mix, default), (Way.Tap, default), (Way.Tap, default), (Way.Tap, default),
    ];

    public CodeBreakerGame game;

    /// <summary>One for each state. Some states show nothing.</summary>
    public List<CodeBreakerTutorialStep?> tutorialSteps = [];
    public SceneObject? tutorialButton;
    public SceneObject? quitButton;

    private int _tutorialState = -1;
    private bool _showingQuitConfirmation;

    public int State => _tutorialState;

    protected override void OnStart()
    {
        base.OnStart();
        this.Listen<IngredientSelectedMessage>(OnSelected);
        this.Listen<IngredientDropMessage>(message => Advance(Way.Drop, message.Ingredient.color));
    }

    public void Restart() => GoToState(FirstState);

    public void GoToState(int state)
    {
        tutorialSteps.ElementAtOrDefault(_tutorialState).OrNull()?.SceneObject.SetActive(false);
        _tutorialState = state;
        if (tutorialSteps.ElementAtOrDefault(state).OrNull() is { } step)
        {
            step.SceneObject.SetActive(true);
            CodeBreakerAudio.PlayUIForcedTutorialPopup();
        }
        if (state == FirstState)
        {
            game.GoToTutorialLevel();
            GoOnAfter(FirstStepDelay);
        }
        else if (state is FirstAnswer or SecondAnswer)
        {
            var attempt = new CodeAttempt(new Code(state == FirstAnswer ? Code.TutorialFirstGuess : Code.TutorialSecondGuess));
            attempt.TutorialCompareToCode(game.TutorialSecretCode);
            CoreMessageManager.SendMessage(new CodeAttemptMessage(attempt));
        }
    }

    /// <summary>Goes to the next state, unless the player has left or restarted the tutorial meanwhile.</summary>
    private void GoOnAfter(float seconds)
    {
        int state = _tutorialState;
        this.DoAfterWait(seconds, () =>
        {
            if (this.Exists() && _tutorialState == state)
                GoToState(state + 1);
        });
    }

    private bool Awaits(Way way) => !_showingQuitConfirmation && SceneObject.Active && _tutorialState > 0 && _ways[_tutorialState].Way == way;

    private void Advance(Way way, CodeColor color)
    {
        if (Awaits(way) && _ways[_tutorialState].Color == color)
            GoToState(_tutorialState + 1);
    }

    /// <summary>Players who turn the wheel too far are asked once more for the right ingredient.</summary>
    private void OnSelected(IngredientSelectedMessage message)
    {
        if (Awaits(Way.Drop) && _ways[_tutorialState].Color != message.Ingredient.color && _ways[_tutorialState - 1].Way == Way.Select)
            GoToState(_tutorialState - 1);
        else
            Advance(Way.Select, message.Ingredient.color);
    }

    protected override void OnUpdate()
    {
        if (!Awaits(Way.Tap) || !CodeBreakerGame.WasTextRead || IsOnOwnButton())
            return;
        CodeBreakerAudio.PlayUIForcedTutorialContinue();
        if (_tutorialState == LastState)
            Finish();
        else
            GoToState(_tutorialState + 1);
    }

    private void Finish()
    {
        Leave();
        game.TutorialFinished();
    }

    /// <summary>Ends the current step, so that nothing of it stays on the screen.</summary>
    public void Leave() => GoToState(-1);

    /// <summary>True if the player clicks a button of the lesson. Enter goes on wherever the mouse rests.</summary>
    private bool IsOnOwnButton() => CodeBreakerGame.GetMouseButtonDown(0) && TamselInputManager.instance.OrNull() is { } input
        && input.GetCurrentClickCandidates().Exists(found => ReferenceEquals(found, tutorialButton) || ReferenceEquals(found, quitButton));

    [Callable]
    public void BtnClicked_TutorialDrop()
    {
        if (!Awaits(Way.Drop) || game.ingredientWheel.OrNull() is not { } wheel)
            return;
        CodeBreakerGamePausedMessage.Send(false);
        int state = _tutorialState;
        // If the lesson hasn't just asked for this ingredient, the player may have turned the wheel away from it.
        if (_ways[state - 1].Way != Way.Select)
            wheel.TurnTo(_ways[state].Color);
        // While the wheel still turns, the wrong ingredient would fall, and the lesson could not go on.
        this.DoAfter(() => _tutorialState != state || !wheel.Exists() || wheel.ColorAtBottom == _ways[state].Color, () =>
        {
            if (_tutorialState == state && wheel.Exists())
                wheel.OnIngredientDrop();
        });
    }

    [Callable]
    public void BtnClicked_TutorialMix()
    {
        if (!Awaits(Way.Mix))
            return;
        game.beetleController.OrNull()?.OnMixIngredientsTutorial();
        GoOnAfter(MixDelay);
    }

    [Callable]
    public void BtnClicked_TutorialQuitPopup()
    {
        _showingQuitConfirmation = true;
        game.ui.OrNull()?.ShowQuitConfirmation();
    }

    public void QuitPopupClosed() => _showingQuitConfirmation = false;

    /// <summary>The player would rather read how to play.</summary>
    [Callable]
    public void BtnClicked_TutorialPopup()
    {
        Finish();
        game.ui.OrNull()?.ShowTutorialPopup();
    }
}
