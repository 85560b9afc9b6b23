/// <summary>
/// Makes a canvas in the world transparent near the camera, as the objects around it are. Otherwise it would hide the player's creature.
/// Needs an <see cref="AlphaGroup"/>.
/// </summary>
public class FadesNearCamera : BehaviourBase
{
    private static readonly int _fadeStart = Names.Id("_DitherFade_StartDistance");

    protected override void OnLateUpdate()
    {
        if (Camera.Main.OrNull() is not { } camera || Get<AlphaGroup>().OrNull() is not { } group)
            return;
        float near = Vector3.Distance(camera.Transform.Position, Transform.Position) / MathF.Max(Shader.GetGlobal(_fadeStart).X, 0.01f);
        // From behind, the words would show through the fading board, mirrored.
        bool isBehind = Vector3.Dot(camera.Transform.Position - Transform.Position, Transform.Forward) > 0;
        // So near to the camera, the sign's board is invisible already. Its words must not hang in the air alone.
        group.Alpha = near < 0.4f || (near < 1.2f && isBehind) ? 0 : MathF.Min(near * near, 1);
    }
}
