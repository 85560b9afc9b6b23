// The animators of a creature: one on its body's skeleton, one on that of its wings.
public partial class ActorBase
{
    private readonly List<Animator> _animators = [];

    [Authored] protected bool _useTailAnimator;

    public Animator? BodyAnimator { get; set; }
    public Animator? WingAnimator { get; set; }

    /// <summary>Those that there are, the body's first.</summary>
    public List<Animator> Animators
    {
        get
        {
            int count = (BodyAnimator.Exists() ? 1 : 0) + (WingAnimator.Exists() ? 1 : 0);
            if (_animators.Count == count && !_animators.Exists(static animator => !animator.Exists()))
                return _animators;
            _animators.Clear();
            if (BodyAnimator.Exists())
                _animators.Add(BodyAnimator);
            if (WingAnimator.Exists())
                _animators.Add(WingAnimator);
            return _animators;
        }
    }

    /// <summary>Skeletons, body parts and materials stand: the animators get their controllers.</summary>
    public void InitAnimation()
    {
        if (!_bodySkeletonObject.Exists())
        {
            Log.Error($"#ActorBase# {Name} has null body skeleton object on InitAnimation", this);
            return;
        }
        BodyAnimator = _bodySkeletonObject.Get<Animator>();
        WingAnimator = _wingSkeletonObject.OrNull()?.Get<Animator>();
        int stance = -1;
        foreach (var part in _attachedBodyParts)
        {
            foreach (var entry in part.bodyPartInfo.BodyPartDefComponent?.additiveAnimations ?? [])
            {
                if (entry.parameter == ActorBodyPartAdditiveAnimationParameter.Stance)
                    stance = entry.parameterValue;
            }
        }
        if (!ActorData.Exists() || !ActorData.animatorController.Exists())
        {
            Dbg.LogError($"Actor missing animator controller for {ClassDef?.defName}", this);
            return;
        }
        var stances = ActorData.stanceOverrides;
        if (BodyAnimator.Exists())
            BodyAnimator.Controller = stance != -1 && stance - 1 < stances.Count ? stances[stance - 1] : ActorData.animatorController;
    }

    public void ClearAnimation() => _animators.Clear();

    public void MUpdateAnimation() { }

    // --- Animation by turns -------------------------------------------------------------------------------------

    public void RegisterForAnimationUpdate() { }

    public void UnregisterForAnimationUpdate() { }
}
