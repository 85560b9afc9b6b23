/// <summary>
/// The body that a creature had before it was given another look. It stays visible until the new body is ready, and stands still
/// meanwhile.
/// </summary>
internal sealed class ActorOldBody
{
    private readonly SceneObject _body;
    private readonly SceneObject? _data;
    private readonly ActorBodyPart[] _parts;
    private readonly ActorBase.AttachedClothingItem[] _clothing;
    private readonly (Transform Wing, Transform Shoulder)[] _wings;

    /// <param name="body">The parent of all models. It moves from the creature's new body to its root.</param>
    /// <param name="data">The data of the creature's class, with the animations that the body uses.</param>
    internal ActorOldBody(ActorBase owner, SceneObject body, SceneObject? data, (Transform Wing, Transform Shoulder)[] wings)
    {
        (_body, _data, _wings) = (body, data, wings);
        _parts = [.. owner.AttachedBodyParts];
        _clothing = [.. owner.AttachedClothingItems];
        body.Name = "Old body";
        body.SetParent(owner.SceneObject);
    }

    internal void FollowShoulders()
    {
        foreach (var (wing, shoulder) in _wings)
            ActorSkeleton.Follow(wing, shoulder);
    }

    internal void Destroy()
    {
        // Body parts and clothing also own textures and objects outside the body.
        foreach (var part in _parts)
            part.Destroy();
        foreach (var item in _clothing)
            item.Remove();
        _body.OrNull()?.Destroy();
        _data.OrNull()?.Destroy();
    }
}
