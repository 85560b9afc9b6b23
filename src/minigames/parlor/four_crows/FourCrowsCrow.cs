/// <summary>A crow on the branch. It comes and goes with a small cloud, and turns its head now and then.</summary>
public class FourCrowsCrow : BehaviourBase
{
    private const float Seconds = 0.25f, LeastRest = 0.8f, LongestRest = 3, FlySeconds = 1.1f;

    /// <summary>How often a crow caws when it turns its head. Four crows would otherwise never be quiet.</summary>
    private const float CawShare = 0.2f;

    [Authored] private Transform _crowGeometry;
    [Authored] private ParticleEffect _effect;

    private Pose _home;
    private bool _isShown, _isReady;

    public void Init()
    {
        if (!_isReady)
            _home = _crowGeometry.Pose;
        (_isReady, _isShown) = (true, false);
        StopAllRoutines();
        _crowGeometry.Pose = _home;
        _crowGeometry.LocalScale = Vector3.Zero;
    }

    public void ShowCrow(bool inShow)
    {
        if (inShow == _isShown)
            return;
        _isShown = inShow;
        StopAllRoutines();
        _crowGeometry.Pose = _home;
        _effect.Play();
        StartRoutine(Appear());
    }

    private IEnumerator Appear()
    {
        for (float time = 0; time < Seconds; time += Clock.DeltaTime)
        {
            _crowGeometry.LocalScale = new Vector3(_isShown ? time / Seconds : 1 - time / Seconds);
            yield return null;
        }
        _crowGeometry.LocalScale = _isShown ? Vector3.One : Vector3.Zero;
        while (_isShown)
        {
            yield return Wait.Seconds(Rng.Range(LeastRest, LongestRest));
            _crowGeometry.Rotation = _home.Rotation * Rotations.FromAngles(Rng.Range(-8f, 14), Rng.Range(-50f, 50), 0);
            if (Rng.Range(0, 1f) < CawShare)
                FourCrowsAudio.PlayCrowCaw();
        }
    }

    /// <summary>Leaves in a cloud, before the next round.</summary>
    public void ResetCrow()
    {
        if (!_isShown)
            return;
        ShowCrow(false);
        FourCrowsAudio.PlayCrowCawDeath();
    }

    /// <summary>The branch has broken: the crow flies off.</summary>
    public void LoseGame()
    {
        if (!_isShown)
            return;
        _isShown = false;
        StopAllRoutines();
        StartRoutine(FlyAway());
    }

    private IEnumerator FlyAway()
    {
        yield return Wait.Seconds(Rng.Range(0, 0.2f));
        FourCrowsAudio.PlayCrowFlap();
        var way = new Vector3(Rng.Range(-0.7f, 0.7f), 1.5f, Rng.Range(0.2f, 0.9f));
        for (float time = 0; time < FlySeconds; time += Clock.DeltaTime)
        {
            float share = time / FlySeconds;
            _crowGeometry.Position = _home.Position + way * share + new Vector3(0, 0.05f * MathF.Sin(time * 30), 0);
            _crowGeometry.LocalScale = new Vector3(1 - share * share);
            yield return null;
        }
        _crowGeometry.LocalScale = Vector3.Zero;
    }
}
