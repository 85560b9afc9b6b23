// The animators of a creature. One moves the body's skeleton, the other one the wings'.
public partial class ActorBase
{
    private readonly List<Animator> _animators = [];

    /// <summary>Whether the tail and the ears swing with the creature's moves.</summary>
    [Authored] protected bool _useTailAnimator;
    [Authored] protected bool _useSpineAnimator;

    public Animator? BodyAnimator { get; set; }
    public Animator? WingAnimator { get; set; }
    public TamselQuadrupedGrounder? Grounder { get; private set; }
    public bool UseTailAnimator => _useTailAnimator;
    public bool UseSpineAnimator => _useSpineAnimator;

    /// <summary>All animators of the creature. The first one is the body's.</summary>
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

    /// <summary>Gives the animators their controllers. Call this after skeletons, body parts and materials are ready.</summary>
    public void InitAnimation()
    {
        if (!_skeleton.Body.Exists())
        {
            Log.Error($"#ActorBase# {Name} has null body skeleton object on InitAnimation", this);
            return;
        }
        BodyAnimator = _skeleton.Body.Get<Animator>();
        WingAnimator = _skeleton.Wings.OrNull()?.Get<Animator>();
        Grounder = _skeleton.Body.Get<TamselQuadrupedGrounder>();
        RememberSolvers();
        int stance = -1;
        foreach (var part in _bodyParts.All)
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
        if (!BodyAnimator.Exists())
            return;
        // A new controller starts its animation from the beginning. Keep the current one if nothing has changed.
        bool isNew = !ReferenceEquals(BodyAnimator.Controller, ActorData.animatorController);
        if (isNew)
            BodyAnimator.Controller = ActorData.animatorController;
        BodyAnimator.Override = ActorData.stanceOverrides.ElementAtOrDefault(stance - 1).OrNull() ?? ActorData.clips;
        // Start at a random time. Otherwise creatures beside each other would breathe in step.
        if (isNew && !IsLocal)
            BodyAnimator.Play("World_Idle_Base", 0, Rng.Value);
    }

    public void ClearAnimation()
    {
        _animators.Clear();
        (BodyAnimator, WingAnimator, Grounder) = (null, null, null);
    }

    public void FreezeAnimation(bool inFreeze)
    {
        foreach (var animator in Animators)
            animator.Enabled = !inFreeze;
    }

    private static List<string>? _additiveAnimationParameterNames;
    private readonly Dictionary<string, bool> _moverAnimatorHasParamDict = [];

    public static List<string> AdditiveAnimationParameterNames =>
        _additiveAnimationParameterNames ??= [.. Enum.GetNames<ActorBodyPartAdditiveAnimationParameter>()];

    /// <summary>Whether the body's animator has a parameter. The answer is remembered for the creature's lifetime.</summary>
    public bool FastHasParameter(string inParamName)
    {
        if (!BodyAnimator.Exists())
            return false;
        if (!_moverAnimatorHasParamDict.TryGetValue(inParamName, out bool has))
            _moverAnimatorHasParamDict[inParamName] = has = BodyAnimator.HasParameter(inParamName);
        return has;
    }

    public void SetBool(string inTrigger, bool inValue) => SetInt(inTrigger, inValue ? 1 : 0);

    public void SetInt(string inTrigger, int inValue)
    {
        if (!FastHasParameter(inTrigger))
            return;
        foreach (var animator in Animators)
            animator.SetInt(inTrigger, inValue);
    }

    public void SetTrigger(string inTrigger)
    {
        if (!FastHasParameter(inTrigger))
            return;
        foreach (var animator in Animators)
            animator.SetTrigger(inTrigger);
    }

    public bool IsGetCurrentStateInfo(string inStateName) => BodyAnimator.Exists() && BodyAnimator.CurrentState().Tag == inStateName;

    /// <summary>Whether the animator is changing to a state with this tag.</summary>
    public bool IsGetNextStateInfo(string inStateName) => BodyAnimator.OrNull()?.NextState()?.Tag == inStateName;

    public bool AnimationInFalling => IsIn("Falling");
    public bool AnimationInJumping => IsIn("Jumping");
    public bool AnimationInSwimming => IsIn("Swimming");
    public bool AnimationInDiving => IsIn("Diving");
    public bool AnimationInGliding => IsIn("Gliding");

    /// <summary>Whether an action is playing. It must end or be interrupted before the next one can begin.</summary>
    public bool AnimationInAction => OffsetTransform.Active && BodyAnimator.Exists() && BodyAnimator.LayerCount > 0
        && BodyAnimator.CurrentState().Tag is not ("Movement" or "Swimming" or "Gliding");

    /// <summary>Whether an action is just beginning. Out of sight, that lasts until somebody looks at the creature.</summary>
    protected bool AnimationEntersAction => BodyAnimator.OrNull()?.NextState() is { Tag: not ("Movement" or "Swimming" or "Gliding") };

    /// <summary>Whether the creature stretches itself, because it has stood still for long.</summary>
    public bool AnimationInIdleBreak => BodyAnimator.OrNull()?.CurrentState().Is("IdleBreak01") == true;

    private bool IsIn(string tag) => IsGetCurrentStateInfo(tag) || IsGetNextStateInfo(tag);

    /// <summary>A layer that is being shown or hidden.</summary>
    public class AnimatorLayerTransitionInfo
    {
        public int layer;
        public bool visibility;
        public float duration;
        public float time;
    }

    private readonly List<AnimatorLayerTransitionInfo> _animatorTransitions = [];

    /// <param name="inLayerIndex">The layer.</param>
    /// <param name="inVisibility">True to show the layer.</param>
    /// <param name="inDuration">The length of the change in seconds. If 0, the layer changes at once.</param>
    public void AnimatorSetLayerVisibility(int inLayerIndex, bool inVisibility, float inDuration)
    {
        if (!BodyAnimator.Exists())
            return;
        if (inDuration == 0)
        {
            SetLayerWeight(inLayerIndex, inVisibility ? 1 : 0);
            return;
        }
        if (BodyAnimator.GetLayerWeight(inLayerIndex) != (inVisibility ? 1 : 0))
            _animatorTransitions.Add(new AnimatorLayerTransitionInfo { layer = inLayerIndex, visibility = inVisibility, duration = inDuration });
    }

    [NotYetUsed("The game shows and hides one layer at a time.")]
    public void AnimatorSetLayerVisibility(int[] inOnLayers, int[] inOffLayers, float inDuration)
    {
        foreach (int layer in inOnLayers)
            AnimatorSetLayerVisibility(layer, true, inDuration);
        foreach (int layer in inOffLayers)
            AnimatorSetLayerVisibility(layer, false, inDuration);
    }

    private void SetLayerWeight(int layer, float weight)
    {
        foreach (var animator in Animators)
            animator.SetLayerWeight(layer, weight);
    }

    public void MUpdateAnimation()
    {
        if (IsNetworkAvatar || IsNPCAvatar)
            SetAnimationSpeed();
        for (int i = 0; i < _animatorTransitions.Count; i++)
        {
            var fade = _animatorTransitions[i];
            fade.time += _deltaTime;
            float share = Maths.InverseLerp(0, fade.duration, fade.time);
            SetLayerWeight(fade.layer, fade.visibility ? share : 1 - share);
            if (fade.duration <= fade.time)
                _animatorTransitions.RemoveAt(i--);
        }
        foreach (var part in _bodyParts.All)
        {
            if (part.IsBuilding)
                return;
        }
        // First hide all layers, then show those of the current body parts.
        foreach (string name in AdditiveAnimationParameterNames)
        {
            foreach (var animator in Animators)
            {
                int layer = name == nameof(ActorBodyPartAdditiveAnimationParameter.Stance) ? -1 : animator.LayerIndex(name);
                if (layer >= 0)
                    animator.SetLayerWeight(layer, 0);
            }
        }
        foreach (var part in _bodyParts.All)
            part.UpdateAdditiveAnimations();
    }
}
