/// <summary>Plays the wind and the runners of a sled, louder and higher the faster it goes.</summary>
public class TobogganSounds : BehaviourBase
{
    private const float FullSpeed = 22, FullScratching = 900;

    [Authored] private TobogganController _sled;
    [Authored] private TamselAudioInfo _wind = new();
    [Authored] private TamselAudioInfo _runners = new();
    [Authored] private TamselAudioInfo _landing = new();

    /// <summary>How fast the sled goes, and how hard its runners scratch, from 0 to 1.</summary>
    private readonly ParamRef _speed = new() { Name = "velocity" }, _scratching = new() { Name = "velocity" };

    private bool _isPlaying, _wasGrounded = true;
    private float _inAir;

    protected override void OnUpdate()
    {
        // The time stands still while the player is asked something.
        bool rides = Clock.TimeScale > 0
            && TobogganGameManager.State is TobogganGameManager.GameState.Running or TobogganGameManager.GameState.Finished;
        if (rides != _isPlaying)
        {
            _isPlaying = rides;
            foreach (var sound in new[] { _wind, _runners })
            {
                if (rides)
                    sound.Play(SceneObject);
                else
                    sound.Stop(SceneObject);
            }
        }
        if (!rides)
            return;
        float speed = MathF.Min(1, _sled.rigidbody.Velocity.Length() / FullSpeed);
        bool grounded = _sled.groundChecker.IsGrounded;
        _speed.Value = speed;
        _scratching.Value = grounded ? speed * (0.7f + 0.3f * MathF.Min(1, _sled.Scratching / FullScratching)) : 0;
        _wind.SetParameter(SceneObject, _speed);
        _runners.SetParameter(SceneObject, _scratching);
        if (grounded && !_wasGrounded && _inAir > 0.3f)
            _landing.Play(SceneObject);
        _inAir = grounded ? 0 : _inAir + Clock.DeltaTime;
        _wasGrounded = grounded;
    }
}
