/// <summary>Brings a level into a gallery, and the player's creature into the level.</summary>
public sealed class GalleryLevel : Behaviour
{
    public string Level = "island";

    /// <summary>The path of the object in the level at which the creature appears.</summary>
    public string Place = "Places/Beach";
    public SceneObject? Creature;

    protected override void OnStart() => StartRoutine(Enter());

    private IEnumerator Enter()
    {
        var loading = Scenes.Load(Level, beside: true);
        while (!loading.IsOver)
            yield return null;
        var level = Scenes.Find(Level)!;
        Scenes.SetActive(level);
        if (!Creature.Exists())
            yield break;
        var place = Objects.Find(Place)!.Transform;
        Creature.Transform.Pose = new Pose(place.Position + Vector3.UnitY * 0.1f, place.Rotation);
        Creature.SetActive(true);
        PlayerCamera.instance.OrNull()?.Mode = PlayerCameraMode.WorldExterior;
    }
}
