/// <summary>Keeps a creature on a turntable so that it turns about the middle of its body, and the turntable at that middle.</summary>
internal static class CreatureCentering
{
    internal static void Center(ActorBase? actor, Transform turntable)
    {
        if (!actor.Exists() || actor.BuildState != ActorBuildState.Built || actor.BodyBodyPart?.instanceRenderer.OrNull()?.Mesh.OrNull() is not { } body)
            return;
        // The box around the posed skin sways with each breath, and follows moves of the creature a frame late.
        var middle = body.Bounds.Center * actor.BodyTransform.Transform.WorldScale;
        actor.Transform.LocalPosition = -middle;
        turntable.LocalPosition = middle;
    }
}
