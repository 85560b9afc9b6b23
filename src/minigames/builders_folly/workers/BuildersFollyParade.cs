/// <summary>Lets workers carry things round a path for ever.</summary>
public class BuildersFollyParade : BehaviourBase
{
    /// <summary>How fast the workers turn at a corner.</summary>
    private const float TurningSpeed = 9;

    public Transform[] workers = [];

    /// <summary>The corners of the path. The last one leads back to the first.</summary>
    public Vector3[] corners = [];

    /// <summary>In metres per second.</summary>
    public float speed = 1.2f;

    private float _way, _length;

    protected override void OnEnable()
    {
        base.OnEnable();
        _length = 0;
        for (int i = 0; i < corners.Length; i++)
            _length += Vector3.Distance(corners[i], corners[(i + 1) % corners.Length]);
        foreach (var worker in workers)
            worker.GetInChildren<Animator>()?.SetFloat("Speed", 1);
        Move(1);
    }

    protected override void OnUpdate()
    {
        _way = (_way + speed * Clock.DeltaTime) % _length;
        Move(Math.Min(1, TurningSpeed * Clock.DeltaTime));
    }

    private void Move(float turn)
    {
        for (int i = 0; i < workers.Length; i++)
        {
            float way = (_way + _length * i / workers.Length) % _length;
            int corner = 0;
            for (float side; way > (side = Vector3.Distance(corners[corner], corners[(corner + 1) % corners.Length])); corner++)
                way -= side;
            var direction = Vector3.Normalize(corners[(corner + 1) % corners.Length] - corners[corner]);
            workers[i].LocalPosition = corners[corner] + direction * way;
            workers[i].LocalRotation = Rotations.Slerp(workers[i].LocalRotation, Rotations.Look(direction), turn);
        }
    }
}
