/// <summary>A hole of <see cref="WhackAMole"/> with its mole.</summary>
public class WhackAMoleHoleController : BehaviourBase
{
    private const float MoveSeconds = 0.1f;

    /// <summary>Players who tap a mole this many seconds too late have aimed at it, so the hole doesn't count as empty yet.</summary>
    private const float LateSeconds = 0.5f;

    [Authored] private WhackAMoleHoleContentsController _contents;

    /// <summary>How far down the mole goes.</summary>
    [Authored] private float _depth = 150;

    /// <summary>Shows that the mole was hit.</summary>
    [Authored] private SceneObject _stars;

    private WhackAMole _parentController = null!;
    private bool _isHit;
    private double _downSince = double.NegativeInfinity;

    public bool IsDown { get; private set; } = true;
    public bool IsRare { get; private set; }
    public bool IsMoving { get; private set; }

    public bool IsEmpty => IsDown && !IsMoving && Clock.Time - _downSince > LateSeconds;

    public void SetUp(WhackAMole game)
    {
        _parentController = game;
        _contents.SetUp(this);
        ((Rect)_contents.Transform).AnchoredPosition = new Vector2(0, -_depth);
    }

    public void MakeRare()
    {
        IsRare = true;
        _contents.MakeRare();
    }

    /// <summary>Sends the mole up if it is down, and down if it is up. It first ends the movement that it has begun.</summary>
    public IEnumerator MoveContents()
    {
        while (IsMoving)
            yield return null;
        IsMoving = true;
        ((Rect)_contents.Transform).TweenAnchoredPosition(new Vector2(0, IsDown ? 0 : -_depth), MoveSeconds).Eased(Ease.Linear);
        yield return Wait.Seconds(MoveSeconds);
        (IsMoving, IsDown) = (false, !IsDown);
        if (!IsDown)
            yield break;
        (IsRare, _isHit, _downSince) = (false, false, Clock.Time);
        _contents.MakeNormal();
    }

    /// <summary>The player has tapped the hole. A mole counts as soon as it can be seen, but only once.</summary>
    public void ContentsClicked()
    {
        if (_parentController.QuickGamesState != QuickGamesBase.EQuickGamesState.PLAYING || IsDown && !IsMoving || _isHit)
            return;
        _isHit = true;
        bool isGoingDown = IsMoving && !IsDown;
        _parentController.MoleWhacked(this);
        _contents.MakeHit();
        _stars.SetActive(true);
        Tweens.Call(0.3f, () => _stars.SetActive(false), _stars);
        if (!isGoingDown)
            StartRoutine(MoveContents());
    }
}
