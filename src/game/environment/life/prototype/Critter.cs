/*
 * Sends an animal to random points and plays random clips on it. MStart finds the agent and the
 * animation and makes both first choices. Each choice also sets its own timer, and MUpdate counts
 * the two down independently and chooses again when one runs out.
 */
namespace Prototype;

/// <summary>An animal that runs about around its parent object, and changes what it does at random.</summary>
public class Critter : ManagedBehaviour
{
    private const string Template = "environment/life/prototype/Critter";
    private const float Reach = 25, FadeSeconds = 0.1f;

    private static SceneObject? _critter;

    [Authored] private AnimationClip[] _clips = [];
    [Authored] private float _pathRandomMinTime = 1;
    [Authored] private float _pathRandomMaxTime = 3;
    [Authored] private float _randomAnimMinTime = 0.5f;
    [Authored] private float _randomAnimMaxTime = 3;
    private WalkAgent? _agent;
    private ClipAnimation? _animation;
    private float _pathTimer, _animTimer;

    /// <summary>The template of such an animal.</summary>
    [NotYetUsed("For scenes that make such animals while they run.")]
    public static SceneObject? Get() => _critter.Exists() ? _critter : _critter = Assets.Load<SceneObject>(Template);

    protected override void MStart()
    {
        base.MStart();
        (_agent, _animation) = (Get<WalkAgent>(), SceneObject.GetInChildren<ClipAnimation>());
        ChoosePath();
        ChooseAnimation();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        // A timer that isn't above zero stays stopped, so a time range of 0 to 0 leaves only the
        // choice made at the start.
        if (_pathTimer > 0 && (_pathTimer -= Clock.DeltaTime) <= 0)
            ChoosePath();
        if (_animTimer > 0 && (_animTimer -= Clock.DeltaTime) <= 0)
            ChooseAnimation();
    }

    private void ChoosePath()
    {
        // The parent is a fixed centre for the walks. Without one, each walk is measured from
        // where the animal stands, so it can drift away. With Y cleared, the target is at most 25
        // units off, at the centre's height.
        var home = SceneObject.Parent.OrNull()?.Transform.Position ?? Transform.Position;
        if (_agent.Exists())
            _agent.Destination = home + Rng.InUnitSphere() with { Y = 0 } * Reach;
        _pathTimer = Rng.Range(_pathRandomMinTime, _pathRandomMaxTime);
    }

    private void ChooseAnimation()
    {
        if (_clips.Length > 0)
            _animation.OrNull()?.CrossFade(_clips[Rng.Range(0, _clips.Length)].Name, FadeSeconds);
        _animTimer = Rng.Range(_randomAnimMinTime, _randomAnimMaxTime);
    }
}
