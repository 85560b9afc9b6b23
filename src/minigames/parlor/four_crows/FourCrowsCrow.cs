/// <summary>A crow on the branch. It comes and goes with a small cloud, and turns its head now and then.</summary>
public class FourCrowsCrow : BehaviourBase
{
    /// <summary>From the cloud until the crow is there, or gone.</summary>
    private const float CloudSeconds = 0.5f;

    /// <summary>How often a crow caws when it turns its head. Four crows would otherwise never be quiet.</summary>
    private const float CawShare = 0.2f;

    /// <summary>How far a crow rises with its wings spread, in metres per second.</summary>
    private const float RiseSpeed = 0.25f;

    /// <summary>How long a crow sits still before it turns its head, and how long that takes, in seconds.</summary>
    public float minChangeTime = 0.5f, maxChangeTime = 3, blendSpeed = 0.1f;

    [Authored] private SceneObject _crowGeometry;

    /// <summary>The crow with its wings spread.</summary>
    [Authored] private SceneObject _wings;
    [Authored] private ParticleEffect _appearEffect;
    [Authored] private ParticleEffect _disappearEffect;

    private bool _isShown;
    private Quaternion _ahead, _upright;

    protected override void OnCreate()
    {
        base.OnCreate();
        (_ahead, _upright) = (_crowGeometry.Transform.LocalRotation, _wings.Transform.Rotation);
    }

    public void Init()
    {
        StopAllRoutines();
        _isShown = false;
        Show(null);
    }

    /// <param name="look">How the crow is seen now. Null if it isn't.</param>
    private void Show(SceneObject? look)
    {
        _crowGeometry.SetActive(look == _crowGeometry);
        _wings.SetActive(look == _wings);
    }

    public void ShowCrow(bool inShow)
    {
        if (inShow == _isShown)
            return;
        _isShown = inShow;
        StopAllRoutines();
        StartRoutine(inShow ? Sit() : Vanish());
    }

    private IEnumerator Sit()
    {
        Show(null);
        _appearEffect.Play();
        yield return Wait.Seconds(CloudSeconds);
        Show(_crowGeometry);
        var look = _crowGeometry.Transform;
        look.LocalRotation = _ahead;
        while (true)
        {
            yield return Wait.Seconds(Rng.Range(minChangeTime, maxChangeTime));
            if (Rng.Range(0, 1f) < CawShare)
                FourCrowsAudio.PlayCrowCaw();
            var (before, next) = (look.LocalRotation, _ahead * Rotations.FromAngles(Rng.Range(-8f, 14), Rng.Range(-50f, 50), 0));
            for (float time = 0; time < blendSpeed; time += Clock.DeltaTime)
            {
                look.LocalRotation = Rotations.Slerp(before, next, time / blendSpeed);
                yield return null;
            }
            look.LocalRotation = next;
        }
    }

    private IEnumerator Vanish()
    {
        _disappearEffect.Play();
        yield return Wait.Seconds(CloudSeconds);
        Show(null);
    }

    /// <summary>Leaves in a cloud, at the latest before the next round.</summary>
    public void ResetCrow()
    {
        if (!_isShown)
            return;
        ShowCrow(false);
        FourCrowsAudio.PlayCrowCawDeath();
    }

    /// <summary>The branch has broken: the crow spreads its wings and leaves.</summary>
    public void LoseGame()
    {
        if (!_isShown)
            return;
        StopAllRoutines();
        StartRoutine(FlyAway());
    }

    private IEnumerator FlyAway()
    {
        // Some have only just come.
        yield return Wait.Seconds(CloudSeconds);
        Show(_crowGeometry);
        yield return Wait.Seconds(Rng.Range(0.46f, 0.76f));
        // The branch hangs down by now, and the crow with it.
        (_wings.Transform.LocalPosition, _wings.Transform.Rotation) = (Vector3.Zero, _upright);
        Show(_wings);
        FourCrowsAudio.PlayCrowFlap();
        for (float left = Rng.Range(0.5f, 1); left > 0; left -= Clock.DeltaTime)
        {
            _wings.Transform.Position += new Vector3(0, RiseSpeed * Clock.DeltaTime, 0);
            yield return null;
        }
        ResetCrow();
    }
}
