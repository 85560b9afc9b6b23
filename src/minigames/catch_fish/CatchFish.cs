/// <summary>A fishing rod swings to and fro. The player casts once, and always catches what lies nearest that way: a fish, or a sock.</summary>
public class CatchFish : QuickGamesBase
{
    /// <summary>The rod. At an angle of zero it points to the right.</summary>
    public Transform aimer = null!;
    public List<Transform> targets = [];

    /// <summary>What each target is worth.</summary>
    [Authored] private List<EQuickGameRewardTier> _worths = [];

    /// <summary>The tip of the rod, where the line begins.</summary>
    public Transform startPoint = null!;

    /// <summary>A piece of the fishing line. The line is made of copies of it.</summary>
    [Authored] private SceneObject _linePiece;

    /// <summary>In degrees per second. The rod swings over the range, half of it to each side.</summary>
    public float rotateSpeed = 10, rotateRange = 90;
    public float fadeTime = 0.5f;

    /// <summary>How long each piece of the line takes, in seconds, and the number of pieces.</summary>
    public float lineSpeed = 0.05f;
    public int lineVerts = 12;
    public float timeForIntro = 1.5f;

    /// <summary>The colour of the catch, and the one in which everything disappears if the player doesn't cast.</summary>
    [Authored] private Color _caughtColor = Color.Green, _lostColor = Color.Red;

    [Authored] private TamselAudioInfo? _castSound, _splashSound;

    private float[] _targetAngles = [];
    private float _middle, _angle;
    private int _rotateDir = -1, _hitTargetIndex = -1;

    protected override void MStart()
    {
        var places = targets.ConvertAll(static target => target.LocalPosition);
        places.Shuffle();
        for (int i = 0; i < targets.Count; i++)
            targets[i].LocalPosition = places[i];
        _targetAngles = [.. targets.Select(target => target.LocalPosition - aimer.LocalPosition)
            .Select(static way => MathF.Atan2(way.Y, way.X) / Maths.ToRadians)];
        _middle = _angle = aimer.LocalAngles.Z;
        base.MStart();
    }

    protected override IEnumerator ShowIntro()
    {
        yield return _quickGamesHUD!.ShowStart();
        for (float left = timeForIntro; left > 0; left -= Clock.DeltaTime)
        {
            RotateAimer(Clock.DeltaTime);
            yield return null;
        }
        yield return base.ShowIntro();
    }

    private void RotateAimer(float seconds)
    {
        float step = rotateSpeed * seconds;
        _angle += step * _rotateDir;
        if (MathF.Abs(_angle - _middle) > rotateRange / 2)
        {
            _rotateDir = -_rotateDir;
            _angle += step * _rotateDir;
        }
        aimer.LocalAngles = new Vector3(0, 0, _angle);
    }

    protected override void QuickGameUpdate()
    {
        base.QuickGameUpdate();
        RotateAimer(GameSteps.Seconds);
        if (!WasTapped)
            return;
        // If two are equally near, the later one is caught.
        for (int i = targets.Count - 1; i >= 0; i--)
        {
            if (_hitTargetIndex < 0 || MathF.Abs(_angle - _targetAngles[i]) < MathF.Abs(_angle - _targetAngles[_hitTargetIndex]))
                _hitTargetIndex = i;
        }
        QuickGameRewardTier = _worths[_hitTargetIndex];
        QuickGamesResults = EQuickGamesResults.WIN;
        QuickGameResults();
    }

    protected override IEnumerator ShowResults()
    {
        ColorTargets();
        if (_hitTargetIndex >= 0)
        {
            _castSound?.Play(SceneObject);
            yield return DrawLine(targets[_hitTargetIndex]);
            _splashSound?.Play(SceneObject);
            targets[_hitTargetIndex].PunchScale(new Vector3(0.4f), fadeTime);
        }
        yield return ShowEnd();
        yield return base.ShowResults();
    }

    private void ColorTargets()
    {
        for (int i = 0; i < targets.Count; i++)
        {
            var color = i == _hitTargetIndex ? _caughtColor : (_hitTargetIndex >= 0 ? Color.White : _lostColor).WithAlpha(0);
            targets[i].Get<Picture>()!.TweenColor(color, fadeTime).Eased(Ease.Linear);
        }
    }

    /// <summary>Lets a straight piece of the line grow from one point to the next.</summary>
    private void DrawPiece(Vector3 from, Vector3 to, float delay)
    {
        var piece = _linePiece.Copy(_linePiece.Parent);
        piece.Transform.LocalAngles = new Vector3(0, 0, MathF.Atan2(to.Y - from.Y, to.X - from.X) / Maths.ToRadians);
        Tweens.Run(0, 1, lineSpeed, share =>
        {
            piece.SetActive(true);
            piece.Transform.LocalPosition = Vector3.Lerp(from, to, share / 2);
            ((Rect)piece.Transform).Width = Vector3.Distance(from, to) * share + 2;
        }, piece).Eased(Ease.Linear).After(delay);
    }

    /// <summary>Lets the line fly in a bow to the catch.</summary>
    private IEnumerator DrawLine(Transform caught)
    {
        var field = _linePiece.Parent!.Transform;
        var from = field.ToLocal(startPoint.Position);
        var to = caught.LocalPosition;
        var sideways = Vector3.Normalize(Vector3.Cross(from - to, Vector3.UnitZ));
        var middle = (from + to) / 2 + sideways * 100;
        var last = from;
        for (int i = 1; i <= lineVerts; i++)
        {
            float share = (float)i / lineVerts;
            var next = Vector3.Lerp(Vector3.Lerp(from, middle, share), Vector3.Lerp(middle, to, share), share);
            DrawPiece(last, next, (i - 1) * lineSpeed);
            last = next;
        }
        // The tip rests for a moment.
        yield return Wait.Seconds((lineVerts + 1) * lineSpeed);
    }
}
