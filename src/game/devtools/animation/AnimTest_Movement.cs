/// <summary>Lets developers walk a creature with the keys I, J, K and L, to see its animations. Shift lets it run.</summary>
public class AnimTest_Movement : BehaviourBase
{
    private const float SpeedUp = 0.2f, SlowDown = 0.3f;

    /// <summary>Is put below this object at the start, for example something to harvest.</summary>
    public SceneObject? harvestPoint;
    public float walkSpeed = 3, runSpeed = 8;

    /// <summary>The speed of turns, in degrees per second.</summary>
    public float turnSpeed = 100;
    public float gravity = 200;

    private Animator _animator = null!;
    private CharacterController _mover = null!;
    private float _speed;

    protected override void OnStart()
    {
        if (harvestPoint.Exists())
            harvestPoint.Copy(SceneObject);
        _animator = SceneObject.GetInChildren<Animator>().OrNull() ?? SceneObject.Add<Animator>();
        if (!_animator.HasController)
            _animator.Controller = Assets.Load<AnimatorController>(AnimTest_Keys.TestController);
        _mover = SceneObject.GetOrAdd<CharacterController>();
    }

    protected override void OnUpdate()
    {
        bool runs = Keyboard.IsHeld(Key.LeftShift) || Keyboard.IsHeld(Key.RightShift);
        int ahead = Axis(Key.I, Key.K), turn = Axis(Key.L, Key.J);
        _animator.SetBool("Walk", ahead != 0 || turn != 0);
        _animator.SetBool("Run", runs && ahead > 0);
        float target = ahead * (runs && ahead > 0 ? runSpeed : walkSpeed);
        _speed = Maths.MoveTowards(_speed, target, ahead != 0 ? SpeedUp : SlowDown);
        Transform.Rotation *= Rotations.FromAngles(0, turn * turnSpeed * Clock.DeltaTime, 0);
        _mover.Move((Transform.Forward * _speed - Vector3.UnitY * gravity * Clock.DeltaTime) * Clock.DeltaTime);
    }

    private static int Axis(Key more, Key less) => (Keyboard.IsHeld(more) ? 1 : 0) - (Keyboard.IsHeld(less) ? 1 : 0);
}
