/// <summary>
/// Fades words and pictures in the world, such as those on a sign, if they are close to the camera or hide the player's creature. Objects do the
/// same.
/// Needs an <see cref="AlphaGroup"/>.
/// </summary>
public class FadesNearCamera : BehaviourBase
{
    private static readonly int _fadeStart = Names.Id("_DitherFade_StartDistance"), _sight = Names.Id("_CreatureSight");

    protected override void OnLateUpdate()
    {
        if (Camera.Main.OrNull() is not { } camera || Get<AlphaGroup>().OrNull() is not { } group)
            return;
        var way = Transform.Position - camera.Transform.Position;
        float near = way.Length() / MathF.Max(Shader.GetGlobal(_fadeStart).X, 0.01f);
        // From behind, the words would show through the fading board, mirrored.
        bool isBehind = Vector3.Dot(way, Transform.Forward) < 0;
        // So near to the camera, the sign's board is invisible already. Its words must not hang in the air alone.
        group.Alpha = near < 0.4f || (near < 1.2f && isBehind) ? 0 : MathF.Min(near * near, ShareBefore(way));
    }

    /// <summary>How much shows of what is between the camera and the player's creature. In surface.glsl, fadeBeforeCreature does the same.</summary>
    private static float ShareBefore(Vector3 way)
    {
        var sight = Shader.GetGlobal(_sight);
        var direction = new Vector3(sight.X, sight.Y, sight.Z);
        float ahead = Vector3.Dot(way, direction);
        if (ahead <= 0 || ahead >= sight.W - 0.6f)
            return 1;
        float aside = Vector3.Distance(way, direction * ahead) * sight.W / MathF.Max(ahead, 0.01f);
        return MathF.Min(0.12f + MathF.Max(aside - 0.45f, 0) * 4, 1);
    }
}
