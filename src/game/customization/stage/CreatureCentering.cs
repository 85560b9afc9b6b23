/// <summary>Puts the middle of a creature's body over the turntable's axis, so that the creature rotates in place.</summary>
internal static class CreatureCentering
{
    internal static void Center(ActorBase? actor, Transform turntable)
    {
        if (!actor.Exists() || actor.BuildState != ActorBuildState.Built
            || actor.BodyBodyPart?.instanceRenderer.OrNull()?.Mesh.OrNull() is not { } body)
        {
            return;
        }
        // Uses the mesh, since the bounds of the animated skin change with each breath and are one frame late.
        var middle = body.Bounds.Center * actor.BodyTransform.Transform.WorldScale;
        actor.Transform.LocalPosition = -middle;
        turntable.LocalPosition = middle;
    }
}
