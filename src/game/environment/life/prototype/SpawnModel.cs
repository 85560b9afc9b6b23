/*
 * Copies the model below its own object at the start and gives the copy an animator with the set
 * controller; without a model it does nothing.
 */
namespace Prototype;

/// <summary>Puts an animated model at its place.</summary>
public class SpawnModel : ManagedBehaviour
{
    [Authored] private SceneObject? _model;
    [Authored] private AnimatorController _animatorController;
    [Authored] private float _scale = 1;
    private Animator? _animator;

    protected override void MStart()
    {
        base.MStart();
        if (!_model.Exists())
            return;
        var made = _model.Copy(Transform.Position, Transform.Rotation, SceneObject);
        made.Transform.ResetToZero();
        made.Transform.LocalScale = new Vector3(_scale);
        // A model that brings its own animator keeps it and only has its controller replaced.
        _animator = made.GetOrAdd<Animator>();
        _animator.Controller = _animatorController;
    }
}
