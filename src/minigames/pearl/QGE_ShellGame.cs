/// <summary>A pearl lies below one of three shells. They change places, and the player says where it is now.</summary>
public class QGE_ShellGame : QuickGamesBase
{
    private const int Shells = 3;

    /// <summary>The shell that is copied for all three.</summary>
    public QGE_ShellGameObject obj_shell = null!;
    public SceneObject obj_ball = null!;
    public float xOffset = 50;

    /// <summary>How far shells pass above or below each other.</summary>
    public float yShuffleOffset = 10;

    // All times are in seconds.
    public float timeToShowBall = 1, timePerShuffle = 1, fadeOutTime = 0.5f;
    public int numberOfShuffles = 6;

    [Authored] private TamselAudioInfo? _moveSound, _openSound;

    /// <summary>
    /// The order here stays as created while the shells move about, so an index says nothing about
    /// where a shell lies now.
    /// </summary>
    private readonly QGE_ShellGameObject[] _shells = new QGE_ShellGameObject[Shells];

    protected override void MStart()
    {
        for (int i = 0; i < Shells; i++)
        {
            _shells[i] = obj_shell.SceneObject.Copy(obj_shell.SceneObject.Parent, active: true).Get<QGE_ShellGameObject>()!;
            _shells[i].SceneObject.Name = $"Shell{i}";
            // Centres the row: with an offset of 50 the shells lie at -50, 0 and 50.
            _shells[i].Transform.LocalPosition = new Vector3((i - 1) * xOffset, 0, 0);
            _shells[i].Game = this;
        }
        var chosen = _shells[Rng.Range(0, Shells)];
        chosen.HasBall = true;
        // The ball is copied into the open picture of the chosen shell, so ShowObject shows and
        // hides the two together.
        obj_ball.Copy(chosen.obj_show, active: true);
        // The templates can go only now that every copy has been made.
        obj_shell.SceneObject.Destroy();
        obj_ball.Destroy();
        Allow(false);
        base.MStart();
    }

    private void Allow(bool presses)
    {
        foreach (var shell in _shells)
            shell.button.Interactable = presses;
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        yield return Wait.Seconds(timeToShowBall);
        foreach (var shell in _shells)
            shell.ShowObject(false);
        // Lets the shells finish closing before any of them moves. All are copies of one template,
        // so the first one's time holds for the rest.
        yield return Wait.Seconds(_shells[0].hideTime);
        for (int i = 0; i < numberOfShuffles && QuickGamesState == EQuickGamesState.INTRO; i++)
            yield return Exchange();
        // If the intro was left during the shuffling, the loop stops before the next exchange and
        // the buttons stay locked.
        if (QuickGamesState != EQuickGamesState.INTRO)
            yield break;
        Allow(true);
        // The leftmost shell has to be found by position, since the exchanges have mixed the row.
        Focus.Select(_shells.MinBy(static shell => shell.Transform.LocalPosition.X)!.button.SceneObject);
        yield return base.ShowIntro();
    }

    /// <summary>Two shells change places, one above the other.</summary>
    private IEnumerator Exchange()
    {
        int first = Rng.Range(0, Shells);
        // Adding 1 or 2 and wrapping round always gives a different shell: first 2 plus 2 is 4,
        // which wraps to 1.
        var (a, b) = (_shells[first], _shells[(first + Rng.Range(1, Shells)) % Shells]);
        var (from, to) = (a.Transform.LocalPosition, b.Transform.LocalPosition);
        // For shells at -50 and 50 the middle is 0, and with an arc of 10 one passes at height 10
        // and the other at -10.
        var (middle, arc) = ((from + to) / 2, new Vector3(0, yShuffleOffset, 0));
        (a.OldPos, a.MidPos, a.NewPos) = (from, middle + arc, to);
        (b.OldPos, b.MidPos, b.NewPos) = (to, middle - arc, from);
        // The lower shell is nearer to the player.
        b.SceneObject.SiblingIndex = a.SceneObject.Parent!.ChildCount - 1;
        _moveSound?.Play(SceneObject);
        float half = timePerShuffle / 2;
        for (float passed = 0; passed < timePerShuffle; passed += Clock.DeltaTime)
        {
            // Dividing by half the time makes the share run from 0 to 2, as Place expects. With 1
            // second per shuffle, 0.75 seconds give 1.5, halfway through the second leg.
            a.Place(passed / half);
            b.Place(passed / half);
            yield return null;
        }
        // The loop ends without reaching 2 exactly. Landing on the exact place keeps errors from
        // building up, because the next exchange starts from these positions.
        a.Place(2);
        b.Place(2);
    }

    /// <summary>The player has chosen a shell.</summary>
    public void ButtonClick(bool inFoundBall)
    {
        if (QuickGamesState != EQuickGamesState.PLAYING)
            return;
        QuickGamesResults = inFoundBall ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
        QuickGameResults();
    }

    protected override IEnumerator ShowResults()
    {
        Allow(false);
        _openSound?.Play(SceneObject);
        // Any result but a win is treated as lost. After a win only the shell with the ball opens
        // and the closed ones fade away. Otherwise all three open, and the empty ones take the
        // wrong colour.
        bool isWon = QuickGamesResults == EQuickGamesResults.WIN;
        foreach (var shell in _shells)
        {
            if (!isWon || shell.HasBall)
                shell.ShowObject(true);
            if (!isWon && !shell.HasBall)
                shell.Image2fade.Color = shell.wrongColor;
            else if (!shell.HasBall)
                shell.closedImage.TweenAlpha(0, fadeOutTime);
        }
        yield return ShowEnd();
        yield return base.ShowResults();
    }
}
