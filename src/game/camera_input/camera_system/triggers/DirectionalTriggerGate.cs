namespace Ardmoth;

/// <summary>Blocks a trigger unless the player enters it from a certain side.</summary>
public class DirectionalTriggerGate : BehaviourBase, ITriggerGate
{
    /// <summary>The direction of that side, relative to the object's forward axis, and its width. In degrees.</summary>
    [Authored] private float _angle, _angleSpan = 90;

    private Vector3 _validDirection;
    private bool _enteredFromValidDirection;

    public bool IsActive => SceneObject.Active;

    protected override void OnCreate() =>
        _validDirection = Vector3.Transform((Transform.Forward with { Y = 0 }).Normalized(), Rotations.FromAngles(0, _angle, 0));

    protected override void OnStart() => CameraGates.RequireSystem(this);

    public void TriggerWasEntered(Collider other) =>
        _enteredFromValidDirection = Maths.Angle((other.Transform.Position - Transform.Position) with { Y = 0 }, _validDirection) <= _angleSpan;

    public bool IsTriggerBlocked() => !_enteredFromValidDirection;
}
