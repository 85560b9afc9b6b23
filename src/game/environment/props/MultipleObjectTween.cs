/// <summary>Lets things drift around their places without end: boats, lanterns, bunting. It finds them by their names.</summary>
public class MultipleObjectTween : ManagedBehaviour
{
    /// <summary>A group of things that move alike, but never together.</summary>
    [Authored]
    public class TweenInfo
    {
        /// <summary>The names of the things contain this text.</summary>
        public string gameObjectName = "ENTER NAME";

        public bool randomizePosition = true;
        /// <summary>
        /// World offsets from the place where SetTweens found the thing, drawn for each axis on its
        /// own: a boat at height 10 drifts between 7 and 13.
        /// </summary>
        public Vector3 minRndPosition = new(-2, -3, -2);
        public Vector3 maxRndPosition = new(2, 3, 2);
        public float minPositionTimer = 19;
        public float maxPositionTimer = 21;

        public bool randomizeRotation = true;
        public Vector3 minRndRotation = new(-7, -15, -7);
        public Vector3 maxRndRotation = new(7, 15, 7);
        public float minRotationTimer = 19;
        public float maxRotationTimer = 21;

        public bool randomizeScale;
        /// <summary>
        /// Added to the scale the thing had at the start, not multiplied with it: scale 1 and an
        /// offset of 0.2 give 1.2.
        /// </summary>
        public Vector3 minRndScale = Vector3.One;
        public Vector3 maxRndScale = Vector3.One;
        public float minScaleTimer = 19;
        public float maxScaleTimer = 21;

        internal List<Transform> foundTransforms = [];

        /// <summary>Heard from all things of the group each time one of them moves.</summary>
        public TamselAudioInfo audioMove = new();
        public TamselAudioInfo audioLoop = new();
        internal bool audioLoopTriggered;
    }

    /// <param name="initialScale">Null if the thing keeps its size.</param>
    private readonly record struct TransformInfo(Transform transform, Vector3 initialPosition, Vector3 initialAngles, Vector3? initialScale);

    /// <summary>How far and for how many seconds something moves at a time.</summary>
    private readonly record struct DriftRange(Vector3 Least, Vector3 Most, float Shortest, float Longest);

    public TweenInfo[] tweenInfos = [];
    [Authored] private float _minRndDelay = 0.5f;
    [Authored] private float _maxRndDelay = 1;

    /// <summary>If true, the things wait until their common object has been scaled for the first time.</summary>
    [Authored] private bool _initAfterFirstScaleChange;
    private Vector3 _originalScale;
    /// <summary>
    /// The pose that each thing goes back to, written by SetTweens. While the list is empty,
    /// MOnEnable leaves the beginning to MStart.
    /// </summary>
    private readonly List<TransformInfo> _transformInfos = [];

    protected override void MStart()
    {
        base.MStart();
        _originalScale = Transform.WorldScale;
        if (_initAfterFirstScaleChange)
            StartRoutine(WaitForScale());
        else
            SetTweens();
    }

    protected override void MOnEnable()
    {
        base.MOnEnable();
        // Movements end when their object is hidden.
        if (_transformInfos.Count > 0)
            TweenAfterScale();
    }

    private IEnumerator WaitForScale()
    {
        // Scaling this object shifts the world positions of the things below it. SetTweens takes
        // those positions as centres, so it has to run after the change.
        while (Transform.WorldScale == _originalScale)
            yield return null;
        _originalScale = Transform.WorldScale;
        TweenAfterScale();
    }

    /// <summary>
    /// Starts up to three routines per thing, for angles, place and scale, because each draws its
    /// own times. The pose a thing has now becomes its centre, so a restart has to go through
    /// TweenAfterScale, which restores the pose first.
    /// </summary>
    public void SetTweens()
    {
        foreach (var info in tweenInfos)
        {
            // Has to be filled before the routines start, since their sounds go through this list
            // to reach the whole group.
            info.foundTransforms = Transform.FindChildrenByName(info.gameObjectName);
            foreach (var found in info.foundTransforms)
            {
                if (info.randomizeRotation)
                {
                    var range = new DriftRange(info.minRndRotation, info.maxRndRotation, info.minRotationTimer, info.maxRotationTimer);
                    StartRoutine(Drift(info, found, found.Angles, range, static (it, angles, seconds) => it.TweenRotation(angles, seconds)));
                }
                if (info.randomizePosition)
                {
                    var range = new DriftRange(info.minRndPosition, info.maxRndPosition, info.minPositionTimer, info.maxPositionTimer);
                    StartRoutine(Drift(info, found, found.Position, range, static (it, place, seconds) => it.TweenPosition(place, seconds), true));
                }
                if (info.randomizeScale)
                {
                    var range = new DriftRange(info.minRndScale, info.maxRndScale, info.minScaleTimer, info.maxScaleTimer);
                    StartRoutine(Drift(info, found, found.LocalScale, range, static (it, scale, seconds) => it.TweenScale(scale, seconds)));
                }
                // A null scale makes TweenAfterScale leave the size alone, so a size that other
                // code has set survives a restart.
                _transformInfos.Add(new TransformInfo(found, found.Position, found.Angles, info.randomizeScale ? found.LocalScale : null));
            }
        }
    }

    /// <summary>Brings all things back to their places and begins again.</summary>
    public void TweenAfterScale()
    {
        foreach (var (found, place, angles, scale) in _transformInfos)
        {
            if (found.Exists())
            {
                // A tween still running would pull the thing away from the restored pose. The pose
                // matters because SetTweens reads it anew: a thing centred at x 10 that had
                // drifted to 12 would otherwise get 12 as its centre and stray further with each
                // restart.
                Tweens.Kill(found);
                (found.Position, found.Angles) = (place, angles);
                found.LocalScale = scale ?? found.LocalScale;
            }
        }
        _transformInfos.Clear();
        // Has to come before SetTweens, or it would end the new routines too. Without it the old
        // loops would go on tweening beside the new ones.
        StopAllRoutines();
        SetTweens();
    }

    private IEnumerator Drift(TweenInfo info, Transform found, Vector3 start, DriftRange range, Action<Transform, Vector3, float> tween,
        bool isHeard = false)
    {
        while (found.Exists())
        {
            var (least, most) = (range.Least, range.Most);
            var offset = new Vector3(Rng.Range(least.X, most.X), Rng.Range(least.Y, most.Y), Rng.Range(least.Z, most.Z));
            float seconds = Rng.Range(range.Shortest, range.Longest);
            // Counts from the fixed start, not from the present place, so offsets don't add up and
            // the thing stays within its range however long this runs.
            tween(found, start + offset, seconds);
            if (isHeard)
            {
                PlayMoveAudio(info);
                PlayLoopAudio(info);
            }
            // Longer than the tween, so one movement is over before the next begins: 20 seconds
            // and a pause of 0.5 to 1 give a new target after 20.5 to 21 seconds.
            yield return Wait.Seconds(seconds + Rng.Range(_minRndDelay, _maxRndDelay));
        }
    }

    public void PlayMoveAudio(TweenInfo info) => Play(info, info.audioMove);

    /// <summary>Starts the sound that goes on without end. Does nothing the second time.</summary>
    public void PlayLoopAudio(TweenInfo info)
    {
        // The flag belongs to the group, so neither a second thing nor a restart by
        // TweenAfterScale begins the loop again.
        if (info.audioLoopTriggered)
            return;
        Play(info, info.audioLoop);
        info.audioLoopTriggered = true;
    }

    private static void Play(TweenInfo info, TamselAudioInfo sound)
    {
        if (sound.eventRef.Length == 0)
            return;
        foreach (var found in info.foundTransforms)
        {
            if (found.Exists())
                sound.Play(found.SceneObject);
        }
    }
}
