/// <summary>
/// Moves the camera behind the sled. The faster the sled is, the wider and lower is the view. Before the start the camera comes around
/// the rider, and after the finish it goes back to the rider's face.
/// </summary>
public class TobogganView : BehaviourBase
{
    /// <summary>The speed at which the view is widest.</summary>
    private const float FullSpeed = 22;

    /// <summary>Longer ways in one frame are those of a sled that was put back on the run.</summary>
    private const float Jump = 6;

    private const float StartTurn = 155, FinishTurn = 150;

    /// <summary>Things nearer to the camera than this fade away. In the land the distance is greater, but here the snow would fade.</summary>
    private const float FadeDistance = 0.5f;

    [Authored] private TobogganController _sled;
    [Authored] private VirtualCamera _camera;

    /// <summary>What the camera must not see from below.</summary>
    [Authored] private LayerMask _ground;
    [Authored] private float _fieldOfView = 58, _fastFieldOfView = 80;
    [Authored] private float _leastHeight = 0.7f;

    private Vector3 _lastPlace, _ahead;
    private float _speed, _around = StartTurn, _lean;
    private bool _isPlaced;

    protected override void OnLateUpdate()
    {
        var sled = _sled.Transform;
        if (!_isPlaced || Vector3.Distance(sled.Position, _lastPlace) > Jump)
            (_isPlaced, _ahead) = (true, Flat(sled.Forward));
        var way = sled.Position - _lastPlace;
        _lastPlace = sled.Position;
        float seconds = MathF.Max(Clock.DeltaTime, 1e-4f);
        // The camera looks where the sled goes, and a little to where it points.
        var aim = way.Length() / seconds > 3 ? Flat(way.Normalized() + sled.Forward * 0.6f) : Flat(sled.Forward);
        _ahead = Flat(Vector3.Lerp(_ahead, aim, Share(5)));
        _speed += (MathF.Min(1, _sled.Speed / FullSpeed) - _speed) * Share(2.5f);
        _around = Maths.MoveTowards(_around, AroundNow, Clock.DeltaTime * MathF.Max(12, MathF.Abs(_around - AroundNow) * 2.2f));
        _lean += (_sled.destinationTurnBlend * 3.5f - _lean) * Share(4);
        Place(sled.Position);
        Shader.SetGlobal("_DitherFade_StartDistance", FadeDistance);
    }

    private static float AroundNow => TobogganGameManager.State switch
    {
        TobogganGameManager.GameState.AwaitingSetup => StartTurn,
        TobogganGameManager.GameState.Finished => FinishTurn,
        _ => 0,
    };

    private void Place(Vector3 sled)
    {
        var offset = _camera.FollowOffset;
        offset = new Vector3(offset.X, offset.Y * (1 - 0.22f * _speed), offset.Z * (1 + 0.12f * _speed));
        var turned = Rotations.FromAngles(0, _around, 0) * Rotations.Look(_ahead);
        var place = sled + Vector3.Transform(offset, turned);
        if (Physics.Cast(new Ray(place + Vector3.UnitY * 6, -Vector3.UnitY), out var ground, 12, _ground, TriggerRule.Ignore))
            place.Y = MathF.Max(place.Y, ground.Point.Y + _leastHeight);
        // The runners shake the picture a little.
        float time = Clock.Wrap(Clock.Time), shake = 0.035f * _speed * _speed;
        place += new Vector3(MathF.Sin(time * 41), MathF.Sin(time * 53 + 1), 0) * shake;
        var target = sled + Vector3.UnitY * 0.9f + Vector3.Transform(Vector3.UnitZ * 3.5f * (1 - MathF.Abs(_around) / 180), turned);
        Transform.Position = place;
        Transform.Rotation = Rotations.Look(target - place) * Rotations.FromAngles(0, 0, -_lean);
        _camera.FieldOfView = Maths.Lerp(_fieldOfView, _fastFieldOfView, _speed * _speed);
    }

    private static Vector3 Flat(Vector3 direction) => (direction with { Y = 0 }).Normalized();

    /// <summary>The share of a way that is covered in this frame, so that the pace doesn't depend on the length of frames.</summary>
    private static float Share(float perSecond) => 1 - MathF.Exp(-perSecond * Clock.DeltaTime);
}
