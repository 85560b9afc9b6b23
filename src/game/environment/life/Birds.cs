/// <summary>A flock of birds. It flies from point to point. The points are the child objects with "path" in their names.</summary>
public partial class Birds : ManagedBehaviour
{
    /// <summary>
    /// LINE gives followers no offset, so they aim at the followed bird itself. The side and back
    /// settings matter only for V.
    /// </summary>
    public enum EFormation { V = 0, LINE = 1 }
    public enum EPathOrder { RANDOM = 0, LINEAR = 1 }

    /// <summary>Which bird the others follow: the first one, the one before them, or none.</summary>
    public enum EFollowOrder { LEADER = 0, ORDERED = 1, INDIVIDUAL = 2 }

    private class BirdInfo
    {
        /// <summary>
        /// A point of the path for a bird that finds its own way, otherwise the transform of
        /// another bird. Individual birds have none until their first flight frame.
        /// </summary>
        public Transform? followTarget;
        public SceneObject spawnedModel;
        public Animator animator;
        public float animTimer;
        public float moveSpeed;

        /// <summary>The bird's place relative to the one it follows.</summary>
        public Vector3 formationOffset;
        public int pathIdx;
        /// <summary>
        /// How near the bird must come to its point for it to count as reached. Starts at
        /// _pathDetection and grows until then.
        /// </summary>
        public float pathDetection;
    }

    [Authored] private SceneObject[] _model = [];
    [Authored] private AnimatorController _controller;
    /// <summary>
    /// Filled by Spawn after its wait. While it is empty, MOnEnable takes it that no birds were
    /// made yet.
    /// </summary>
    private readonly List<Transform> _path = [];
    /// <summary>
    /// With -1, the first bird's animator supplies the number, and MakeBird derives the random
    /// values from it.
    /// </summary>
    [Authored] private int _randomMax = -1;
    [Authored] private List<float> _possibleRandom = [];
    [Authored] private string _parameterRandom = "random";
    [Authored] private string _parameterRandomMax = "randomMax";
    [Authored] private float _moveAccel = 10;
    [Authored] private float _moveSpeed = 5;
    [Authored] private float _catchupMoveSpeed = 6;
    [Authored] private float _turnSpeed = 3;
    [Authored] private float _catchupTurnSpeed = 4;
    [Authored] private int _spawnCount = 7;
    [Authored] private float _modelScale = 1;
    [Authored] private float _followDistance = 1;
    [Authored] private float _formationOffsetSide = 1;
    [Authored] private float _formationOffsetSideRandom = 0.25f;
    [Authored] private float _formationOffsetBack = 2;
    [Authored] private float _formationOffsetBackRandom = 0.25f;
    [Authored] private float _pathDetection = 1;
    [Authored] private float _pathDetectionScalar = 0.01f;
    [Authored] private EFormation _formation = EFormation.LINE;
    [Authored] private EPathOrder _pathOrder = EPathOrder.LINEAR;
    [Authored] private EFollowOrder _followOrder = EFollowOrder.INDIVIDUAL;
    [Authored] private bool _attachBirds = true;
    [Authored] private bool _useTrigger;
    [Authored] private bool _killAtEndOfLinearPath;
    [Authored] private float _randomAnimChangeMin = 3;
    [Authored] private float _randomAnimChangeMax = 7;
    [Authored] private int _birdIndex;
    /// <summary>
    /// Set by the first SetBirdsActive call and not reset, so the flock is switched on once.
    /// </summary>
    private bool _birdsActive;
    private readonly List<BirdInfo> _birdInfos = [];

    /// <summary>Makes the birds now if the object was hidden before there were any.</summary>
    protected override void MOnEnable()
    {
        base.MOnEnable();
        // On the first enabling managedStarted is still false and MStart does the spawning. A
        // filled path means that Spawn got past its wait, and a second run would double the flock.
        if (managedStarted && _path.Count == 0)
            StartRoutine(Spawn());
    }

    protected override void MStart()
    {
        base.MStart();
        StartRoutine(Spawn());
    }

    private IEnumerator Spawn()
    {
        while (!Avatar_Local.instance.Exists())
            yield return null;
        yield return Wait.Seconds(1);
        SetupPath();
        // The leader begins with point 1, and a random choice needs a point besides the current
        // one, so both need two points. Only individual birds on a linear path manage with one.
        if (_path.Count < (_followOrder == EFollowOrder.INDIVIDUAL && _pathOrder == EPathOrder.LINEAR ? 1 : 2) || _model.Length == 0)
        {
            Dbg.LogError($"{SceneObject.Path}: a flock needs birds and children named \"path\" to fly to");
            yield break;
        }
        // Birds are made in index order, because MakeBird looks up the bird before this one, or
        // the first, in the list.
        for (int i = 0; i < _spawnCount; i++)
            _birdInfos.Add(MakeBird(i));
        yield return null;
        // With a trigger, the finished birds stay hidden until OnTriggerEnter shows them.
        if (!_useTrigger)
            SetBirdsActive(true);
    }

    /// <summary>
    /// The order of the children is the order of a linear path. Clearing first keeps a repeated
    /// call from adding points twice.
    /// </summary>
    public void SetupPath()
    {
        _path.Clear();
        foreach (var child in SceneObject.Children)
        {
            if (CoreSharedUtils.CaseInsensitiveContains(child.Name, "path"))
                _path.Add(child.Transform);
        }
    }

    private BirdInfo MakeBird(int i)
    {
        // Birds start at the first path point. Without _attachBirds they have no parent, so they
        // do not move along with this object.
        var model = _model[Rng.Range(0, _model.Length)].Copy(_path[0].Position, Quaternion.Identity, _attachBirds ? SceneObject : null);
        model.Name = "bird_" + i;
        model.Transform.LocalScale = new Vector3(_modelScale);
        var animator = model.GetInChildren<Animator>(inactive: true) is var own && own.Exists() ? own : model.Add<Animator>();
        // The controller has to be in place before the parameter is read from the animator below.
        animator.Controller = _controller;
        if (_randomMax == -1)
        {
            _randomMax = animator.GetInt(_parameterRandomMax);
            // Adds the fractions to any authored values: a maximum of 4 gives 1, 1/2, 1/3 and 1/4.
            // As _randomMax then holds the number read, later birds skip this unless it is -1
            // again.
            for (int k = 1; k <= _randomMax; k++)
                _possibleRandom.Add(1f / k);
        }
        var bird = new BirdInfo { spawnedModel = model, animator = animator, moveSpeed = _moveSpeed, pathDetection = _pathDetection };
        if (_followOrder != EFollowOrder.INDIVIDUAL)
        {
            // The leader is made at point 0, so it heads for point 1. Individual birds keep index
            // 0, which counts as reached in their first frame, and FindWay sends them on.
            if (i == 0)
                (bird.pathIdx, bird.followTarget) = (1, _path[1]);
            else
                (bird.formationOffset, bird.followTarget) =
                    (OffsetOf(i), _birdInfos[_followOrder == EFollowOrder.ORDERED ? i - 1 : 0].spawnedModel.Transform);
        }
        // Only a starting place, along the parent's axes. In flight, Fly measures the offset along
        // the axes of the followed bird.
        model.Transform.LocalPosition += bird.formationOffset;
        if (bird.followTarget.Exists())
            model.Transform.LookAt(bird.followTarget.Position);
        // Hidden until SetBirdsActive shows the flock together.
        model.SetActive(false);
        return bird;
    }

    /// <summary>The place of a bird in the formation. A V has two birds in each row, the first one on the right.</summary>
    private Vector3 OffsetOf(int i)
    {
        if (_formation == EFormation.LINE)
            return Vector3.Zero;
        // Birds 1 and 2 share row 1, right and left, and birds 3 and 4 row 2. With the defaults,
        // bird 3 is about 2 to the right and 4 behind, each give or take 0.25.
        int row = (i + 1) / 2, side = i % 2 == 1 ? 1 : -1;
        return new Vector3(
            side * (_formationOffsetSide * row + Rng.Range(-_formationOffsetSideRandom, _formationOffsetSideRandom)), 0,
            -_formationOffsetBack * row + Rng.Range(-_formationOffsetBackRandom, _formationOffsetBackRandom));
    }

    public void SetBirdsActive(bool inActive)
    {
        if (_birdsActive)
            return;
        foreach (var bird in _birdInfos)
            CoreSharedUtils.SetActive(bird.spawnedModel, inActive);
        _birdsActive = true;
    }

    /// <summary>
    /// Without _useTrigger, Spawn shows the flock by itself and entering the volume changes
    /// nothing.
    /// </summary>
    protected override void OnTriggerEnter(Collider other)
    {
        if (_useTrigger)
            SetBirdsActive(true);
    }

    /// <summary>
    /// Emptying the list is what stops MUpdate. The path stays filled, so enabling the object again
    /// does not bring the flock back.
    /// </summary>
    public void KillAtEndOfLinearPath()
    {
        for (int i = _birdInfos.Count - 1; i >= 0; i--)
            _birdInfos[i].spawnedModel.Destroy();
        _birdInfos.Clear();
    }
}
