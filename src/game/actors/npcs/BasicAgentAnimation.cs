/// <summary>Animates something that a <see cref="WalkAgent"/> on the same object moves, such as a sheep.</summary>
public class BasicAgentAnimation : ManagedBehaviour
{
    private const string Blend = "Blend";

    /// <summary>Has the parameter "Blend": 0 stands, 1 walks at the agent's full speed.</summary>
    [Authored] private AnimatorController _controller;

    private WalkAgent? _agent;
    private Animator? _animator;

    protected override void MStart()
    {
        base.MStart();
        (_agent, _animator) = (Get<WalkAgent>(), SceneObject.GetInChildren<Animator>());
        if (_agent.Exists() && _animator.Exists())
        {
            _animator.Controller = _controller;
            return;
        }
        Dbg.LogError($"{Name} needs {(_agent.Exists() ? "an Animator below it" : "a WalkAgent")} to be animated", this);
        Enabled = false;
    }

    protected override void OnLateUpdate()
    {
        if (_agent.Exists() && _animator.Exists())
            _animator.SetFloat(Blend, _agent.Speed > 0 ? _agent.Velocity.Length() / _agent.Speed : 0);
    }
}
