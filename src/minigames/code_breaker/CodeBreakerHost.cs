/// <summary>The host watches the player cook. Her face tells how close the last guess was.</summary>
public class CodeBreakerHost : BehaviourBase
{
    private const int AllWrong = 0, OnlyMisplaced = 1, SomeRight = 2, Solved = 3;

    [Authored] private KxImage _face;

    /// <summary>From the most unhappy to the happiest.</summary>
    [Authored] private List<Sprite> _faces = [];

    protected override void OnStart()
    {
        base.OnStart();
        this.Listen<CodeAttemptMessage>(message => Show(EmoteFor(message.Attempt)));
        this.Listen<CodeNotesClearedMessage>(_ => Show(SomeRight));
        _face.Sprite = _faces[SomeRight];
    }

    /// <summary>The expression for an answer. Also the number of the line that the host says about it.</summary>
    public static int EmoteFor(CodeAttempt attempt) =>
        attempt.AllHintsCorrect ? Solved : attempt.AllHintsWrong ? AllWrong : attempt.HasCorrectPlaceHint ? SomeRight : OnlyMisplaced;

    private void Show(int emote)
    {
        _face.Sprite = _faces[emote];
        Tweens.Kill(_face.Transform, complete: true);
        _face.Transform.PunchScale(new Vector3(0.12f), 0.5f, vibrato: 4, elasticity: 0.5f);
    }
}
