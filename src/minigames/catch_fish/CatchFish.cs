/// <summary>A fishing rod swings to and fro. The player casts once, and catches what lies nearest to its direction: a fish, or a sock.</summary>
public class CatchFish : QuickGamesBase
{
    /// <summary>The rod. At an angle of zero it points to the right.</summary>
    public Transform aimer = null!;
    public List<Transform> targets = [];

    /// <summary>What each target is worth. NONE for things that nobody wants to catch.</summary>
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
        QuickGamesResults = QuickGameRewardTier == EQuickGameRewardTier.NONE ? EQuickGamesResults.LOSE : EQuickGamesResults.WIN;
        QuickGameResults();
    }

    protected override IEnumerator ShowResults()
    {
        if (_hitTargetIndex >= 0)
        {
            _castSound?.Play(SceneObject);
            yield return DrawLine(targets[_hitTargetIndex]);
            _splashSound?.Play(SceneObject);
            targets[_hitTargetIndex].PunchScale(new Vector3(0.4f), fadeTime);
        }
        for (int i = 0; i < targets.Count; i++)
        {
            if (i != _hitTargetIndex)
                targets[i].Get<Picture>()!.TweenAlpha(0.15f, fadeTime);
        }
        yield return ShowEnd();
        yield return base.ShowResults();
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
            var piece = _linePiece.Copy(field.SceneObject, active: true);
            piece.Transform.LocalPosition = (last + next) / 2;
            piece.Transform.LocalAngles = new Vector3(0, 0, MathF.Atan2(next.Y - last.Y, next.X - last.X) / Maths.ToRadians);
            ((Rect)piece.Transform).Width = Vector3.Distance(last, next) + 2;
            last = next;
            yield return Wait.Seconds(lineSpeed);
        }
    }
}
